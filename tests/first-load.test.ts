import { gzipSync } from 'node:zlib'
import { expect, test } from './phone'

const BUDGET = 250_000

for (const account of ['', '13800000026']) {
  test.describe(account ? 'signed in' : 'signed out', () => {
    test.use({ account })

    test('the first screen is there after 250 KB', async ({ page, open }) => {
      const loaded: Promise<[file: string, bytes: number]>[] = []
      page.on('requestfinished', (request) => {
        const size = async (): Promise<[string, number]> => {
          const body = await (await request.response())?.body()
          return [request.url().replace(/.*\//, ''), body ? gzipSync(body).length : 0]
        }
        loaded.push(size())
      })
      await open()
      await page.waitForLoadState('networkidle')
      const files = await Promise.all(loaded)
      const sum = files.reduce((sum, [, bytes]) => sum + bytes, 0)
      expect(sum, files.map((file) => file.join(' ')).join('\n')).toBeLessThan(BUDGET)
    })
  })
}
