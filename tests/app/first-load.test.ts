import { phoneOf } from '../../server/people'
import { FIRST_LOAD, watchBytes } from '../helpers/bytes'
import { expect, test } from '../helpers/phone'

for (const account of ['', phoneOf.boss]) {
  test.describe(account ? 'signed in' : 'signed out', () => {
    test.use({ account })

    test(`the first screen loads at most ${FIRST_LOAD / 1000} KB`, async ({ page, open }) => {
      const loaded = watchBytes(page)
      await open()
      await page.waitForLoadState('networkidle')
      const files = await loaded()
      const sum = files.reduce((sum, { bytes }) => sum + bytes, 0)
      expect(sum, files.map(({ file, bytes }) => `${bytes} ${file}`).join('\n')).toBeLessThan(FIRST_LOAD)
    })
  })
}

test('modules of the start are not preloaded, as Safari would never retry them', async ({ request }) => {
  expect(await (await request.get('/')).text()).not.toContain('modulepreload')
})

test.describe('without data saver', () => {
  test.use({ savesData: false })

  test('the code of other areas is prefetched while the phone is idle', async ({ page, open }) => {
    const management = page.waitForResponse(/assets\/management-.*\.js$/)
    const last = page.waitForResponse(/assets\/usedcar-.*\.js$/)
    await open()
    expect([(await management).status(), (await last).status()]).toEqual([200, 200])
  })
})
