import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect } from '@playwright/test'
import { test as base } from '../helpers/harness'

const test = base.extend<{ pictures: string }>({
  /** A picture host that, like many, sends CORS headers only for CORS requests. */
  // eslint-disable-next-line no-empty-pattern
  pictures: async ({}, use) => {
    const picture = await readFile('public/static/sample/photos/suv-grey-front.png')
    const host = createServer(({ headers }, answer) => {
      if (headers.origin) answer.setHeader('access-control-allow-origin', '*')
      answer.setHeader('cache-control', 'max-age=3600').setHeader('content-type', 'image/png').end(picture)
    })
    await new Promise<void>((ready) => host.listen(0, '127.0.0.1', ready))
    await use(`http://127.0.0.1:${(host.address() as AddressInfo).port}`)
    host.close()
  },
})

// The app's own policy allows pictures of other hosts only over https.
test.use({ bypassCSP: true })

test('a poster can contain pictures of another host that the page has shown before', async ({ page, pictures }) => {
  await page.goto(`#/pages/poster?picture=${encodeURIComponent(`${pictures}/car.png`)}`)
  await expect
    .poll(() =>
      page
        .locator('img')
        .first()
        .evaluate((image: HTMLImageElement) => image.width),
    )
    .toBe(60)
  await page.getByRole('button', { name: 'draw' }).tap()
  const drawn = page.locator('.drawn')
  await expect(drawn).toBeVisible()
  const { size, type, car, ground } = await drawn.evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: 750, height: 1334 })
    const pen = canvas.getContext('2d')
    pen?.drawImage(image, 0, 0, 750, 1334)
    const dark = (x: number, y: number) => (pen?.getImageData(x, y, 1, 1).data[0] ?? 0) < 128
    const file = await (await fetch(image.src)).blob()
    return {
      size: [image.naturalWidth, image.naturalHeight],
      type: file.type,
      car: dark(375, 600),
      ground: dark(375, 1300),
    }
  })
  expect({ size, type, car, ground }).toEqual({ size: [1500, 2668], type: 'image/jpeg', car: true, ground: false })

  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'save' }).tap()
  expect((await file).suggestedFilename()).toBe('poster.jpg')
  await expect(page.getByText('保存成功')).toBeVisible()
})

test('a poster without its picture fails with a message', async ({ page }) => {
  await page.goto('#/pages/poster?picture=/static/nowhere.png')
  await page.getByRole('button', { name: 'share' }).tap()
  await expect(page.getByText('分享失败，请稍后重试')).toBeVisible()
})
