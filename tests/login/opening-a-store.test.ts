import type { Locator, Page } from '@playwright/test'
import { admit } from '../../server/areas/auth/joining'
import type { World } from '../../server/world'
import { trackRequests } from '../helpers/open-each'
import { drag, expect, expectRoute, shownPage, test } from '../helpers/phone'

const SIGN_IN = '/pages/main/JLogin/JLogin'
const MESSAGES = '/pages/main/message/message'

const field = (page: Page, name: string) => shownPage(page).getByPlaceholder(name)
const button = (page: Page, name: string) => shownPage(page).getByRole('button', { name, exact: true })

async function signIn(page: Page, phone: string) {
  await field(page, '请输入手机号').fill(phone)
  await button(page, '验证码').click()
  await field(page, '请输入验证码').fill('123456')
  if (!(await page.getByRole('checkbox').isChecked())) await page.getByRole('checkbox').click()
  await button(page, '登录').click()
}

const sent = (world: World, path: string) => world.requests.filter((request) => request.path === `/apishop/${path}`)

const picture = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNgAAAAAgABSK+kcQAAAABJRU5ErkJggg==',
  'base64',
)

async function choosePicture(page: Page, place: Locator, buffer = picture) {
  await place.click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择', { exact: true }).click()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer })
}

async function fillIdentity(page: Page, name: string) {
  await field(page, '请输入企业名称').fill(name)
  await field(page, '请输入真实姓名').fill('温宁')
  await field(page, '请输入身份证号码').fill('33010520000229002x')
  for (const side of ['人像面', '国徽面']) {
    await choosePicture(page, button(page, side))
    await expect(shownPage(page).locator('.photo-box > img')).toHaveCount(side === '人像面' ? 1 : 2)
  }
}

test.describe('without a store', () => {
  test.use({ account: '' })
  test.beforeEach(async ({ page, open }) => {
    await page.clock.install()
    await open(SIGN_IN)
  })

  test('a dealer opens a store although the phone kills the app while the camera is open', async ({ page, world }) => {
    await signIn(page, '13911112222')
    await page.clock.runFor(1500)
    await button(page, '创建门店').click()
    await shownPage(page).getByText('车商').click()
    await button(page, '下一步').click()
    await expect(page.getByText('请选择公司类型')).toBeVisible()
    await shownPage(page).getByText('二手车店').click()
    await button(page, '下一步').click()

    await fillIdentity(page, '晴川汽车')
    await field(page, '请输入身份证号码').fill('330105190002290021')
    await button(page, '下一步').click()
    await expect(page.getByText('请检查身份证号码')).toBeVisible()
    await field(page, '请输入身份证号码').fill('33010520000229002x')
    await page.reload()
    await expect(field(page, '请输入真实姓名')).toHaveValue('温宁')
    for (const step of ['store-type', 'create-join']) {
      await page.goBack()
      await expectRoute(page, `/pages/login/${step}/${step}`)
    }
    await page.goBack()
    await signIn(page, '13911112222')
    await page.clock.runFor(1500)
    await button(page, '创建门店').click()
    await expect(shownPage(page).getByRole('radio', { name: '二手车店' })).toBeChecked()
    await button(page, '下一步').click()
    await expect(field(page, '请输入真实姓名')).toHaveValue('温宁')
    await button(page, '下一步').click()
    await expectRoute(page, '/pages/login/company-auth/company-auth')
    await expect(field(page, '请输入企业名称')).toHaveValue('晴川汽车')
    await page.reload()
    await expect(field(page, '请输入企业名称')).toHaveValue('晴川汽车')

    await field(page, '请输入企业名称').fill('晴川汽车销售有限公司')
    await choosePicture(page, button(page, '营业执照'), Buffer.from('no picture'))
    await expect(page.getByText('仅支持图片文件')).toBeVisible()
    await choosePicture(page, button(page, '营业执照'))
    await expect(shownPage(page).locator('.photo-box img')).toHaveCount(1)
    await page.goBack()
    await field(page, '请输入真实姓名').fill('温宁宁')
    await button(page, '下一步').click()

    await button(page, '提交审核').dblclick()
    await expect(page.getByText('门店创建成功，资料审核中')).toBeVisible()
    await page.clock.runFor(1500)
    await expectRoute(page, MESSAGES)
    const [front, back, licence] = [...world.uploads.keys()]
      .slice(-3)
      .map((name) => `${new URL(page.url()).origin}/uploads/${name}`)
    expect(sent(world, 'auth/createShop').map(({ body }) => JSON.stringify(body))).toEqual([
      JSON.stringify({
        is_resource: 0,
        shop_type: 2,
        name: '温宁宁',
        id_card: '33010520000229002x',
        enterprise_name: '晴川汽车销售有限公司',
        id_card_front_image: front,
        id_card_back_image: back,
        enterprise_phone: '',
        license_number: '',
        license_image: licence,
        zhenmen_image: '',
      }),
    ])
    expect(sent(world, 'home/upload_image')[0]).toMatchObject({
      query: {},
      body: { fileName: 'idcard' },
      files: [{ field: 'idcard' }],
    })
  })

  test('a car source provider can open a store on one page', async ({ page, world, open }) => {
    await signIn(page, '13911113333')
    await page.clock.runFor(1500)
    await expectRoute(page, '/pages/login/create-join/create-join')
    await open('/pages/login/JcompanyOperation/JcompanyOperation')
    await button(page, '创建门店').click()
    await shownPage(page).getByText('车源').click()
    await button(page, '下一步').click()
    await fillIdentity(page, '晴川汽车资源')
    await button(page, '下一步').click()
    await field(page, '请输入营业执照号').fill('91330105MA2H0A26X1')
    await page.goBack()
    await expect(field(page, '请输入真实姓名')).toHaveValue('温宁')
    await button(page, '下一步').click()
    await field(page, '请输入企业名称').fill('')
    await button(page, '提交审核').click()
    await expect(page.getByText('请输入企业名称').last()).toBeVisible()
    await field(page, '请输入企业名称').fill('晴川汽车资源')
    await button(page, '跳过企业认证').click()
    await expect(page.getByText('门店创建成功，资料审核中')).toBeVisible()
    await page.clock.runFor(1500)
    await expectRoute(page, MESSAGES)
    expect(world.stores.at(-1)).toMatchObject({ is_resource: 1, cp_shehui_number: '91330105MA2H0A26X1' })
  })

  test('a salesperson joins a store after the boss has approved', async ({ page, world }) => {
    const waitForIdle = trackRequests(page)
    const phone = '13911114444'
    await signIn(page, phone)
    await page.clock.runFor(1500)
    await button(page, '加入门店').click()
    await field(page, '请输入公司名称').press('Enter')
    await field(page, '请输入公司名称').fill('没有这家')
    await field(page, '请输入公司名称').blur()
    await expect(page.getByText('点键盘上的“搜索”')).toBeVisible()
    await field(page, '请输入公司名称').press('Enter')
    await expect(page.getByText('没有找到相关公司')).toBeVisible()
    await field(page, '请输入公司名称').fill('禾岸')
    await field(page, '请输入公司名称').press('Enter')
    await shownPage(page).getByText('禾岸汽车销售中心').click()
    await expectRoute(page, '/pages/login/apply-join/apply-join')
    await expect(shownPage(page).getByRole('heading', { name: '禾岸汽车销售中心' })).toBeVisible()
    await page.reload()
    await choosePicture(page, shownPage(page).getByText('选择头像'))
    await field(page, '请输入真实姓名').fill('温宁')
    await button(page, '提交').click()
    await expect(shownPage(page).getByText('已向「禾岸汽车销售中心」提交申请，请等待店总审核')).toBeVisible()
    await page.goBack()
    await expect(field(page, '请输入真实姓名')).toHaveValue('')

    expect(sent(world, 'auth/shopList').map(({ query }) => query)).toEqual([
      expect.objectContaining({ page: '1', limit: '1000', keyword: '没有这家' }),
      expect.objectContaining({ keyword: '禾岸' }),
    ])
    expect(sent(world, 'auth/joinToShop').map(({ body }) => Object.keys(body as object))).toEqual([
      ['name', 'join_shop_id', 'head_image'],
    ])

    admit(world, phone, 'reject', '满员')
    await page.goto('/')
    await signIn(page, phone)
    await expect(shownPage(page).getByText(/满员/)).toBeVisible()
    // A response about an account without a store doesn't decide the application.
    for (const answer of [{ data: { id: 7, shop: null } }, { code: 9990, message: '您还没有门店' }]) {
      world.answerNext('/apishop/auth/userInfo', answer)
      const sentBefore = sent(world, 'auth/userInfo').length
      await drag(page, [180, 200], [180, 600])
      await expect.poll(() => sent(world, 'auth/userInfo').length).toBe(sentBefore + 1)
      await expect(shownPage(page).getByLabel('正在刷新')).toHaveCount(0)
      await expect(shownPage(page).getByText(/满员/)).toBeVisible()
    }
    admit(world, phone, 'pass')
    await page.goBack()
    await expect(button(page, '创建门店')).toBeVisible()
    await page.goBack()
    await waitForIdle()
    await page.clock.runFor(60_000)
    await signIn(page, phone)
    await expectRoute(page, MESSAGES)
  })
})

test.describe('with rejected papers', () => {
  test.use({ account: '13800000041' })

  test('the boss sends a new photo', async ({ page, world, open }) => {
    await open('/pages/login/edit-realname/edit-realname')
    const front = shownPage(page).locator('.photo-box').first()
    const before = await front.locator('img').first().getAttribute('src')
    world.answerNext('/apishop/home/upload_image', { body: '<html>' })
    await choosePicture(page, front)
    await expect(page.getByText('图片上传失败，请检查网络')).toBeVisible()
    await expect(front.locator('img').first()).toHaveAttribute('src', before ?? '')
    await choosePicture(page, front)
    await expect(front.locator('img').first()).toHaveAttribute('src', /uploads/)

    await button(page, '提交审核').click()
    await page.getByRole('button', { name: '取消' }).click()
    await button(page, '提交审核').click()
    await expect(page.getByText('修改资料后将账号重新进入审核状态')).toBeVisible()
    await page.getByRole('button', { name: '确定' }).click()
    await expectRoute(page, MESSAGES)
    expect(sent(world, 'home/userinfo').map(({ method, body }) => [method, Object.keys(body as object)])).toEqual([
      ['PUT', ['op_name', 'op_idcard_number', 'op_idcard_zheng_image', 'op_idcard_fan_image']],
    ])
    expect(world.account('13800000041')?.info?.op_idcard_status).toBe(0)
  })
})

test.describe('without papers', () => {
  test.use({ account: '13800000044' })

  test('the boss supplies them in two steps', async ({ page, world, open }) => {
    await open('/pages/login/auth-realname/auth-realname?phone=13800000044')
    await field(page, '请输入公司全称').fill('望湖 & 汽车')
    await field(page, '请输入联系人姓名').fill('唐书言')
    await button(page, '继续完成企业认证').click()
    await expect(page.getByText('请上传身份证正面')).toBeVisible()
    for (const name of ['人像面', '国徽面']) {
      const chooser = page.waitForEvent('filechooser')
      await button(page, name).click()
      await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: picture })
      await expect(button(page, name)).toBeHidden()
      await expect(page.getByText('上传中...')).toBeHidden()
    }
    await expect(page.getByText('上传成功')).toBeVisible()
    await button(page, '继续完成企业认证').click()
    await field(page, '请输入营业执照号').fill('91320211MA1W0H44X7')
    await page.goBack()
    await button(page, '继续完成企业认证').click()
    await button(page, '提交审核').click()
    await expect(page.getByText('信息提交成功，审核后可正常使用APP。')).toBeVisible()
    await expectRoute(page, MESSAGES)
    expect(sent(world, 'home/replenishInformation').map(({ body }) => JSON.stringify(body))).toEqual([
      expect.stringMatching(
        /^{"name":"望湖 & 汽车","phone":"","op_name":"唐书言","op_idcard_zheng_image":"http[^"]+","op_idcard_fan_image":"http[^"]+","cp_shehui_number":"91320211MA1W0H44X7","cp_zhizhao_image":""}$/,
      ),
    ])
  })
})
