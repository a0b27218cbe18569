import { FIRST_LOAD, watchBytes } from '../helpers/bytes'
import { expect, test } from '../helpers/phone'
import { phoneOf } from '../../server/people'

for (const account of ['', phoneOf.boss]) {
  test.describe(account ? 'signed in' : 'signed out', () => {
    test.use({ account })

    test(`the first screen needs no more than ${FIRST_LOAD / 1000} KB`, async ({ page, open }) => {
      const loaded = watchBytes(page)
      await open()
      await page.waitForLoadState('networkidle')
      const files = await loaded()
      const sum = files.reduce((sum, { bytes }) => sum + bytes, 0)
      expect(sum, files.map(({ file, bytes }) => `${bytes} ${file}`).join('\n')).toBeLessThan(FIRST_LOAD)
    })
  })
}

test('a file of the start that got lost comes with the next one, also in Safari', async ({ request }) => {
  expect(await (await request.get('/')).text()).not.toContain('modulepreload')
})

test.describe('a phone that need not save data', () => {
  test.use({ savesData: false })

  test('fetches the code of the other areas while it is idle', async ({ page, open }) => {
    const management = page.waitForResponse(/assets\/management-.*\.js$/)
    const last = page.waitForResponse(/assets\/usedcar-.*\.js$/)
    await open()
    expect([(await management).status(), (await last).status()]).toEqual([200, 200])
  })
})
