import { readFile } from 'node:fs/promises'
import { expect, type Page } from '@playwright/test'
import { launchOptions } from '../../playwright.config'
import { test as base } from '../helpers/harness'

const test = base.extend({
  page: async ({ page }, use) => {
    await page.goto('')
    await use(page)
  },
})

test.use({
  launchOptions: {
    ...launchOptions,
    args: [...launchOptions.args, '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
})

const picture = 'public/static/logo.png'

const ended = (answer: Promise<unknown>) => answer.catch((failure: unknown) => failure)

test('a chosen picture is shown and uploaded unchanged', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser')
  const sent = page.evaluate(async () => {
    const { chooseImage, uploadFile } = window.harness.device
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

/** Hides or shows the page, as camera and album do on a phone. */
const setHidden = (page: Page, hidden: boolean) =>
  page.evaluate((hidden) => {
    Object.defineProperty(document, 'visibilityState', { value: hidden ? 'hidden' : 'visible', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, hidden)

test("cancelling the picture picker is reported, and doesn't count as leaving the app", async ({ page }) => {
  await page.evaluate(() => {
    const { launch } = window.harness.device
    launch.onShow(() => window.harness.lifecycleEvents.push('app shown'))
    launch.onHide(() => window.harness.lifecycleEvents.push('app hidden'))
  })
  const heard = () => page.evaluate(() => window.harness.lifecycleEvents.filter((life) => life.startsWith('app')))

  for (const browserTells of [true, false]) {
    const chooser = page.waitForEvent('filechooser')
    const chosen = ended(page.evaluate(() => window.harness.device.chooseImage().catch((failure: unknown) => failure)))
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

test('a simulated payment ends as chosen, and back cancels it', async ({ page }) => {
  const pay = () =>
    page.evaluate(() => {
      const bill = JSON.stringify({ total_amount: '2000.00', subject: '担保定金' })
      const orderInfo = new URLSearchParams({ biz_content: bill }).toString()
      return window.harness.device
        .requestPayment({ provider: 'alipay', orderInfo })
        .catch(({ errCode }: { errCode: number }) => errCode)
    })
  const sheet = page.getByRole('dialog', { name: '支付宝支付' })
  const answers: [unknown, () => Promise<unknown>][] = [
    [{ errMsg: 'requestPayment:ok' }, () => sheet.getByRole('button', { name: '成功' }).click()],
    [4000, () => sheet.getByRole('button', { name: '失败' }).click()],
    [6001, () => page.evaluate(() => window.harness.pressBack())],
  ]
  for (const [answer, choose] of answers) {
    const paid = pay()
    await expect(sheet).toContainText('2000.00')
    await choose()
    expect(await paid).toEqual(answer)
    await expect(sheet).toBeHidden()
  }
})

test("files survive a restart, but a followed link doesn't", async ({ page }) => {
  await page.goto(`?open=${encodeURIComponent('dealer://open?type=order&id=3')}`)
  const start = () =>
    page.evaluate(async () => {
      const { files, launch } = window.harness.device
      return { link: launch.arguments(), file: await files.read('log.txt') }
    })
  expect(await start()).toEqual({ link: 'dealer://open?type=order&id=3', file: '' })
  await page.evaluate(async () => {
    const { files, launch } = window.harness.device
    launch.setArguments('')
    await files.write('log.txt', '第一行\r\n第二行')
  })
  await page.reload()
  expect(await start()).toEqual({ link: '', file: '第一行\r\n第二行' })
})

test('a shared link is reported once', async ({ page }) => {
  await page.goto('?appType=shop&type=order&id=3')
  const wakeUps = () =>
    page.evaluate(() => {
      const heard: unknown[] = []
      for (let resume = 0; resume < 2; resume++) {
        window.harness.device.deepLinks.onWakeUp(({ data }) => heard.push(data?.uo))
      }
      return heard
    })
  expect(await wakeUps()).toEqual([{ appType: 'shop', type: 'order', id: '3' }])
  await page.reload()
  expect(await wakeUps()).toEqual([])
})

test('a recording is an MP3 that can be sent and played, and one sound plays at a time', async ({ page, context }) => {
  const record = (ms: number) =>
    page.evaluate(async (ms) => {
      const { recorder } = window.harness.device
      const sound = recorder.start({ format: 'mp3' })
      setTimeout(recorder.stop, ms)
      return sound.catch(({ errMsg }: { errMsg: string }) => errMsg)
    }, ms)
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  expect(await record(0)).toBe('startRecorder:fail No Permission')

  await page.evaluate(() => Reflect.deleteProperty(navigator.mediaDevices, 'getUserMedia'))
  await context.grantPermissions(['microphone'])
  expect(await record(0)).toBe('startRecorder:fail cancel')
  const path = await record(1200)
  const sound = await page.evaluate(async (path) => {
    const content = await (await fetch(path)).arrayBuffer()
    const [first, second = 0] = new Uint8Array(content)
    const { duration } = await new OfflineAudioContext(1, 1, 24_000).decodeAudioData(content)
    const { player } = window.harness.device
    const ends = [player.play(path), player.play(path), player.play('/missing.mp3')]
    ends.push(player.play(path))
    return { isMp3: first === 0xff && second >= 0xe0, duration, ends: await Promise.all(ends) }
  }, path)
  expect(sound).toMatchObject({ isMp3: true, ends: ['stopped', 'stopped', 'stopped', 'ended'] })
  expect(sound.duration).toBeGreaterThan(0.8)
  expect(sound.duration).toBeLessThan(2)
  expect(await page.evaluate(() => window.harness.device.player.play('/missing.mp3'))).toBe('failed')
})

test('a large picture is compressed unless the original is requested, and a long one stays legible', async ({
  page,
}) => {
  const photo = await page.evaluate(async () => {
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: 1080, height: 9000 })
    const sheet = canvas.getContext('2d')!
    for (let at = 0; at < 3000; at++) {
      sheet.fillStyle = `hsl(${(at * 137) % 360} 80% 50%)`
      sheet.fillRect((at * 613) % 1080, (at * 331) % 9000, 90, 60)
    }
    return canvas.toDataURL('image/jpeg', 1).split(',')[1]!
  })
  const choose = async (sizeType: ('original' | 'compressed')[]) => {
    const chooser = page.waitForEvent('filechooser')
    const chosen = page.evaluate(async (sizeType) => {
      const { chooseImage, compressImage, imageToBase64 } = window.harness.device
      const [file] = (await chooseImage({ count: 1, sizeType })).tempFiles
      const smallest = await compressImage({ path: file!.path, quality: 20 })
      return {
        size: file!.size,
        width: await fetch(file!.path).then(async (answer) => (await createImageBitmap(await answer.blob())).width),
        small: (await fetch(smallest).then((answer) => answer.blob())).size,
        text: await imageToBase64(file!.path),
      }
    }, sizeType)
    await (await chooser).setFiles({ name: 'a.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(photo, 'base64') })
    return chosen
  }
  const original = await choose(['original'])
  const compressed = await choose(['original', 'compressed'])
  expect(original.text).toBe(`data:image/jpeg;base64,${photo}`)
  expect(compressed.size).toBeLessThan(original.size / 2)
  expect(compressed.width).toBeGreaterThan(700)
  expect(compressed.small).toBeLessThan(compressed.size)
})

test("HEIC photos become JPEG. One that can't be opened is reported, and the others are kept", async ({ page }) => {
  const chooser = page.waitForEvent('filechooser')
  const chosen = page.evaluate(async () => {
    const { tempFiles } = await window.harness.device.chooseImage({ sizeType: ['original'] })
    const start = async (path: string) => (await (await fetch(path)).text()).slice(0, 10)
    return Promise.all(
      tempFiles.map(async ({ name, type, path }) => [name, type, /JFIF|PNG/.exec(await start(path))?.[0]]),
    )
  })
  const logo = await readFile(picture)
  await (
    await chooser
  ).setFiles([
    { name: 'IMG_1.HEIC', mimeType: 'image/heic', buffer: Buffer.from('....ftypheic') },
    // This browser can't open real ones, but it opens any picture that it knows, whatever its name.
    { name: 'IMG_2.HEIC', mimeType: 'image/heic', buffer: logo },
    { name: 'logo.png', mimeType: 'image/png', buffer: logo },
  ])
  expect(await chosen).toEqual([
    ['IMG_2.jpg', 'image/jpeg', 'JFIF'],
    ['logo.png', 'image/png', 'PNG'],
  ])
  await expect(page.getByText('有图片无法打开，请选择JPG或PNG图片')).toBeVisible()
})

test('a chosen document keeps its name, and one that is too large is refused', async ({ page }) => {
  const choose = async (size: number) => {
    const chooser = page.waitForEvent('filechooser')
    const chosen = page.evaluate(() =>
      window.harness.device.chooseFile({ maxSize: 1 }).then(
        ({ name }) => name,
        ({ errMsg }: { errMsg: string }) => errMsg,
      ),
    )
    await (await chooser).setFiles({ name: '合同.pdf', mimeType: 'application/pdf', buffer: Buffer.alloc(size) })
    return chosen
  }
  expect(await choose(1000)).toBe('合同.pdf')
  expect(await choose(1_100_000)).toBe('chooseFile:fail too large')
  await expect(page.getByText('文件大小不能超过1MB')).toBeVisible()
})

test('a chosen place has the address that was typed', async ({ page }) => {
  const found = page.evaluate(async () => {
    const { addressAt, chooseLocation } = window.harness.device
    const place = await chooseLocation({ latitude: 39.9, longitude: 116.41 })
    const near = await addressAt({ latitude: 30.3, longitude: 120.2 })
    return [place.name, (await addressAt(place)).address, near.address]
  })
  const sheet = page.getByRole('dialog', { name: '选择位置' })
  await sheet.getByRole('searchbox').fill('广州市天河区体育西路')
  await sheet.getByRole('button', { name: '天河区体育西路' }).click()
  expect(await found).toEqual(['天河区体育西路', '广东省广州市天河区体育西路', '浙江省杭州市'])
})

test('pictures upload at once, can be retried, and are returned in their visible order', async ({ page, server }) => {
  await page.evaluate(() => window.harness.pushPage('/pages/pictures'))
  const grid = page.locator('.drag-image-uploader')
  const urls = async () => ((await page.locator('.urls').textContent()) ?? '').split(' ').filter(Boolean)
  const shown = page.locator('.fault')
  server.world.answerNext('/apishop/home/upload_image', { message: '图片太大' })
  const chooser = page.waitForEvent('filechooser')
  await grid.getByText('添加照片').click()
  await (await chooser).setFiles([picture, 'public/static/common/failed.png', 'public/static/uploadClose.png'])
  await expect(grid.getByText('上传失败')).toBeVisible()
  await expect(page.locator('.count')).toHaveText('3/9')
  await page.getByRole('button', { name: 'send' }).click()
  await expect(shown).toHaveText('请等待图片上传完成后操作')
  expect(await urls()).toEqual([])

  await grid.getByText('上传失败').click()
  await expect.poll(async () => (await urls()).length).toBe(3)
  await page.getByRole('button', { name: 'send' }).click()
  await expect(shown).toHaveText('sent')

  const [a, b, c] = await urls()
  const middle = async (index: number) => {
    const { x, y, width, height } = (await grid.locator('.cell').nth(index).boundingBox())!
    return [x + width / 2, y + height / 2] as const
  }
  await page.mouse.move(...(await middle(0)))
  await page.mouse.down()
  await page.mouse.move(...(await middle(1)), { steps: 10 })
  await page.mouse.move(...(await middle(2)), { steps: 10 })
  await page.mouse.up()
  await expect.poll(urls).toEqual([b, c, a])
  await grid.getByRole('button', { name: '删除图片' }).first().click()
  await expect.poll(urls).toEqual([c, a])
  for (let count = 2; count < 9; count++) await page.getByRole('button', { name: 'add' }).click()
  await expect(page.locator('.count')).toHaveText('9/9')
  await expect(grid.getByText('添加照片')).toBeHidden()
})
