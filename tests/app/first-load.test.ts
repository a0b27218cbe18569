import { watchBytes } from '../helpers/bytes'
import { expect, test } from '../helpers/phone'

const BUDGET = 200_000

for (const account of ['', '13800000026']) {
  test.describe(account ? 'signed in' : 'signed out', () => {
    test.use({ account })

    test('the first screen needs no more than 200 KB', async ({ page, open }) => {
      const loaded = watchBytes(page)
      await open()
      await page.waitForLoadState('networkidle')
      const files = await loaded()
      const sum = files.reduce((sum, { bytes }) => sum + bytes, 0)
      expect(sum, files.map(({ file, bytes }) => `${bytes} ${file}`).join('\n')).toBeLessThan(BUDGET)
    })
  })
}
