import { expect, type Page } from '@playwright/test'
import { Resvg } from '@resvg/resvg-js'
import { renderSVG } from 'uqr'
import { test } from '../helpers/harness'
import { drag, waitForRender } from '../helpers/phone'

const coupon = '{"type":"user_coupon","coupon_code":"8812"}'
const drawnCode = () => new Resvg(renderSVG(coupon, { border: 3 }), { fitTo: { mode: 'width', value: 480 } }).render()

const middleCard = (page: Page) =>
  page.evaluate(() => document.elementFromPoint(innerWidth / 2, 100)?.closest('article')?.textContent)

test('cards open at the chosen one even if most load late, and a swipe moves by one', async ({ page }) => {
  await page.goto('#/pages/media?at=5')
  await expect.poll(() => middleCard(page)).toBe('card 5')
  await drag(page, [270, 100], [130, 100])
  await expect.poll(() => middleCard(page)).toBe('card 6')
  await expect(page.locator('.at')).toHaveText('6')
  await expect(page.locator('article')).toHaveCount(5)

  await page.goto('about:blank')
  await page.goto('#/pages/media?at=3000&late=10000')
  await expect.poll(() => middleCard(page)).toBe('card 3000')
  await expect(page.locator('.at')).toHaveText('3000')
})

test('a code can be read from a picture or typed, and back closes the scanner', async ({ page }) => {
  const code = page.locator('.code')
  const scan = () => page.getByRole('button', { name: 'scan' }).tap()
  await page.goto('#/pages/media')

  await scan()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '从相册选择' }).tap()
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer: drawnCode().asPng() })
  await expect(code).toHaveText(coupon)

  await scan()
  await page.getByPlaceholder('或输入二维码内容').fill('8812')
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(code).toHaveText('8812')

  await scan()
  await expect(page.getByRole('dialog', { name: '扫一扫' })).toBeVisible()
  await page.evaluate(() => history.back())
  await expect(code).toHaveText('scanCode:fail cancel')
  await expect(page.locator('.at')).toBeVisible()
})

test('an untouched text stays unchanged, and a cleared one is empty', async ({ page }) => {
  await page.goto('#/pages/media')
  const text = page.getByRole('textbox', { name: '内容' })
  const html = page.locator('.html')
  const sent = await html.innerText()
  await text.tap()
  await waitForRender(page)
  await expect(html).toHaveText(sent)

  await text.press('Control+a')
  await page.keyboard.type('满 3 人成团')
  await text.press('Control+a')
  await page.getByRole('button', { name: '斜体' }).tap()
  await page.getByRole('button', { name: '居中' }).tap()
  await expect(page.getByRole('button', { name: '居中' })).toHaveAttribute('aria-pressed', 'true')
  await expect(html).toHaveText(/<p style="text-align: center;?">(<b>)?<i>(<b>)?满 3 人成团/)
  await text.press('Control+a')
  await text.press('Backspace')
  await expect(html).toHaveText('')
  await expect(text).toHaveAttribute('data-hint', '开始输入...')
})

test('a code in front of the camera is read at once', async ({ page }) => {
  // The test browser has no camera, so this simulates one that sees a code.
  await page.addInitScript(
    (picture) => {
      navigator.mediaDevices.getUserMedia = async () => {
        const image = new Image()
        image.src = picture
        await image.decode()
        const canvas = Object.assign(document.createElement('canvas'), { width: image.width, height: image.height })
        const look = () => canvas.getContext('2d')?.drawImage(image, 0, 0)
        setInterval(look, 100)
        return canvas.captureStream()
      }
    },
    `data:image/png;base64,${drawnCode().asPng().toString('base64')}`,
  )
  await page.goto('#/pages/media')
  await page.getByRole('button', { name: 'scan' }).tap()
  await expect(page.locator('.code')).toHaveText(coupon)
})

test("a video supports seeking, pauses below another page, and shows an error if it can't be loaded", async ({
  page,
}) => {
  await page.goto('#/pages/media?video=/static/sample/films/1.mp4')
  const video = page.locator('video')
  await video.evaluate(async (video: HTMLVideoElement) => {
    Object.assign(video, { muted: true, currentTime: 1 })
    await video.play()
  })
  expect(await video.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThanOrEqual(1)
  await page.evaluate(() => window.harness.pushPage('/pages/form'))
  await expect.poll(() => video.evaluate((video: HTMLVideoElement) => video.paused && !video.ended)).toBe(true)

  await page.goto('about:blank')
  await page.goto('#/pages/media?video=/static/nowhere.mp4')
  await expect(page.getByRole('button', { name: '视频加载失败，点击重试' })).toBeVisible()
})
