import { readFile } from 'node:fs/promises'
import { expect, test as base, type Page } from '@playwright/test'
import { startServer, type RunningServer } from '../../server'

const test = base.extend<{ server: RunningServer }>({
  // eslint-disable-next-line no-empty-pattern
  server: async ({}, use) => {
    const server = await startServer({ dist: process.env.STAND })
    await use(server)
    await server.close()
  },
  baseURL: ({ server }, use) => use(`${server.url}/tests/stand/index.html`),
  page: async ({ page }, use) => {
    await page.goto('')
    await use(page)
  },
})

const picture = 'public/static/logo.png'

/** What the phone answers, whether it agrees or refuses. */
const ended = (answer: Promise<unknown>) => answer.catch((failure: unknown) => failure)

test('a chosen picture shows, and reaches the server whole', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser')
  const sent = page.evaluate(async () => {
    const { chooseImage, uploadFile } = window.stand.device
    const { tempFilePaths } = await chooseImage({ count: 1, sourceType: ['album'] })
    const [filePath = ''] = tempFilePaths
    const image = new Image()
    image.src = filePath
    await image.decode()
    const { statusCode, data } = await uploadFile({ url: '/apishop/home/upload_image', filePath, name: 'img_path' })
    return { count: tempFilePaths.length, width: image.width, statusCode, url: JSON.parse(data).data.url }
  })
  await (await chooser).setFiles(picture)
  const { url, ...rest } = await sent
  expect(rest).toEqual({ count: 1, width: 512, statusCode: 200 })
  const stored = await page.request.get(url)
  expect(await stored.body()).toEqual(await readFile(picture))
})

/** The page as a phone shows it while camera or album lie over it. */
const setHidden = (page: Page, hidden: boolean) =>
  page.evaluate((hidden) => {
    Object.defineProperty(document, 'visibilityState', { value: hidden ? 'hidden' : 'visible', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

test('who leaves the chooser without a picture goes on, and the app does not start its day anew', async ({ page }) => {
  await page.evaluate(() => {
    const { launch } = window.stand.device
    launch.onShow(() => window.stand.lives.push('app shown'))
    launch.onHide(() => window.stand.lives.push('app hidden'))
  })
  const heard = () => page.evaluate(() => window.stand.lives.filter((life) => life.startsWith('app')))

  for (const browserTells of [true, false]) {
    const chooser = page.waitForEvent('filechooser')
    const chosen = ended(page.evaluate(() => window.stand.device.chooseImage().catch((failure: unknown) => failure)))
    const field = (await chooser).element()
    await setHidden(page, true)
    await setHidden(page, false)
    if (browserTells) await field.dispatchEvent('cancel')
    else await page.mouse.click(180, 400)
    expect(await chosen).toEqual({ errMsg: 'chooseImage:fail cancel' })
  }
  expect(await heard()).toEqual([])

  await setHidden(page, true)
  await setHidden(page, false)
  expect(await heard()).toEqual(['app hidden', 'app shown'])
})

test('a payment ends as the person says; back is a cancel', async ({ page }) => {
  const pay = () =>
    page.evaluate(() => {
      const bill = JSON.stringify({ total_amount: '2000.00', subject: '担保定金' })
      const orderInfo = new URLSearchParams({ biz_content: bill }).toString()
      return window.stand.device
        .requestPayment({ provider: 'alipay', orderInfo })
        .catch(({ errCode }: { errCode: number }) => errCode)
    })
  const sheet = page.getByRole('dialog', { name: '支付宝支付' })
  const answers: [unknown, () => Promise<unknown>][] = [
    [{ errMsg: 'requestPayment:ok' }, () => sheet.getByRole('button', { name: '成功' }).click()],
    [4000, () => sheet.getByRole('button', { name: '失败' }).click()],
    [6001, () => page.evaluate(() => window.stand.pressBack())],
  ]
  for (const [answer, choose] of answers) {
    const paid = pay()
    await expect(sheet).toContainText('2000.00')
    await choose()
    expect(await paid).toEqual(answer)
    await expect(sheet).toBeHidden()
  }
})

test('files stay over a restart, a link that was followed does not', async ({ page }) => {
  await page.goto(`?open=${encodeURIComponent('dealer://open?type=order&id=3')}`)
  const start = () =>
    page.evaluate(async () => {
      const { files, launch } = window.stand.device
      return { link: launch.arguments(), file: await files.read('log.txt') }
    })
  expect(await start()).toEqual({ link: 'dealer://open?type=order&id=3', file: '' })
  await page.evaluate(async () => {
    const { files, launch } = window.stand.device
    launch.setArguments('')
    await files.write('log.txt', '第一行\r\n第二行')
  })
  await page.reload()
  expect(await start()).toEqual({ link: '', file: '第一行\r\n第二行' })
})

test('a shared link wakes the app once', async ({ page }) => {
  await page.goto('?appType=shop&type=order&id=3')
  const wakeUps = () =>
    page.evaluate(() => {
      const heard: unknown[] = []
      for (let resume = 0; resume < 2; resume++) {
        window.stand.device.deepLinks.onWakeUp(({ data }) => heard.push(data?.uo))
      }
      return heard
    })
  expect(await wakeUps()).toEqual([{ appType: 'shop', type: 'order', id: '3' }])
  await page.reload()
  expect(await wakeUps()).toEqual([])
})
