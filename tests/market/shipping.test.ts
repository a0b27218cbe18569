import { shippingOf } from '../../server/areas/logistics'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, loseResponse, shownPage, tap, test } from '../helpers/phone'

const FORM = '/pages/client/wuliu/wuliu'
test.use({ permissions: ['geolocation'], geolocation: { latitude: 30.27, longitude: 120.15 } })

test('a shipping order can have several rows of vehicles', async ({ page, open, world }) => {
  await open(FORM)
  await expect(shownPage(page)).toContainText('杭州市')
  for (const city of ['上海市', '苏州市']) {
    await shownPage(page).getByRole('button', { name: '选择目的地' }).click()
    await page.getByText(city).first().click()
    await expect(shownPage(page).locator('.route')).toContainText(city)
  }
  await expect(shownPage(page).getByPlaceholder('请输入详细地址').last()).toHaveValue('江苏省苏州市')

  await shownPage(page).getByText('车辆类型').click()
  await tap(page, '家用轿车')
  await shownPage(page).getByLabel('数 量').fill('2')
  await shownPage(page).getByRole('button', { name: '更多' }).click()
  await tap(page, '复制')
  await shownPage(page).getByLabel('数 量').last().fill('1')
  await tap(page, '折叠')
  await shownPage(page).getByRole('button', { name: '提交' }).dblclick()
  await expectText(page, /^提交成功$/)
  await expectRoute(page, '/pages/client/wuliu/success/success')
  await expect(shownPage(page)).toContainText('微信号：mufu_yeshu')
  expect(shippingOf(world)).toHaveLength(1)
  expect(shippingOf(world)[0]).toMatchObject({
    origin_city: '杭州市',
    destination_province: '江苏省',
    vehicle_info: [
      { carxingID: 1, carxingName: '家用轿车', total: '2', show: true },
      { carxingID: 1, total: '1' },
    ],
  })

  // The next order starts empty, can't be sent like that, and asks before its input is discarded.
  await page.goBack()
  await expect(shownPage(page).getByText('跨省发车有专线')).toBeInViewport()
  await expect(shownPage(page)).toContainText('杭州市')
  await expect(shownPage(page).getByLabel('数 量')).toHaveValue('')
  await tap(page, '提交')
  await expectText(page, '请填写物流信息')
  expect(shippingOf(world)).toHaveLength(1)
  await shownPage(page).getByLabel('申请人', { exact: true }).fill('林晓禾')
  await page.goBack()
  await expectText(page, '内容尚未保存，确定退出？')
})

test('the last of two chosen places counts, even if its address arrives first', async ({ page, open }) => {
  await page.addInitScript(() => {
    let chosen = 0
    const places = ['苏州市', '无锡市'].map((address, latitude) => ({ latitude, longitude: 120, address }))
    const waiting: (() => void)[] = []
    window.phone = {
      chooseLocation: async () => places[chosen++ % 2],
      // Responds in reverse order.
      addressAt: (place: { address: string }) =>
        new Promise((found) => {
          waiting.unshift(() => found({ ...place, address: `江苏省${place.address}` }))
          if (waiting.length === 2) setTimeout(() => waiting.splice(0).forEach((answer) => answer()))
        }),
    }
  })
  for (const [route, name, before] of [
    [FORM, '选择目的地', ''],
    ['/pages/usedcar/issueCarsource/issueCarsource', '车源地址', '更多信息'],
  ] as const) {
    await open(route)
    if (before) await tap(page, before)
    const choose = shownPage(page).getByRole('button', { name })
    await choose.click()
    await choose.click()
    await expect(shownPage(page)).toContainText('无锡市')
    await expect(shownPage(page)).not.toContainText('苏州市')
  }
})

test('a shipping order without a response asks before it is sent again', async ({ page, open, world }) => {
  await open(FORM)
  await expect(shownPage(page)).toContainText('杭州市')
  await shownPage(page).getByRole('button', { name: '选择目的地' }).click()
  await page.getByText('苏州市').first().click()
  await shownPage(page).getByText('车辆类型').click()
  await tap(page, '家用轿车')
  await shownPage(page).getByLabel('数 量').fill('2')
  await loseResponse(page, 'logistics/create')
  await tap(page, '提交')
  await expectText(page, /网络连接失败/)
  for (const _ of [1, 2]) {
    await tap(page, '提交')
    await expectText(page, /上次提交没有收到回复/)
    await page.getByRole('button', { name: '取消' }).click()
  }
  expect(shippingOf(world)).toHaveLength(1)
})

test.describe('without identity papers', () => {
  test.use({ account: phoneOf.salesperson })
  test('a salesperson is led to the form for them', async ({ page, open, world }) => {
    await open(FORM)
    await tap(page, '提交')
    await expectText(page, '还未上传个人资料，请完善资料')
    await page.getByRole('button', { name: '确定' }).click()
    await expectRoute(page, '/pages/login/auth-realname/auth-realname')
    expect(shippingOf(world)).toEqual([])
  })
})
