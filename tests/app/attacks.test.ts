import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, followLink, sent, shownPage, tap, test } from '../helpers/phone'

/** Links that an attacker sends to the boss of a store, in the hope of a tap. */
test('a link changes neither the store nor permissions', async ({ page, open, world }) => {
  const { phone, name } = world.requireAccount('13800000106')
  const { shop_id, phone: bossPhone } = world.requireAccount(phoneOf.boss)
  const trap = { shopname: '假店', shopphone: '13999999999', addr: '假', addr_detail: '假' }
  await open(`/pages/mine/uploadShopPhoto/uploadShopPhoto?baseInfo=${encodeURIComponent(JSON.stringify(trap))}`)
  await tap(page, '提交')
  await expectText(page, '提交成功')
  expect(world.store(shop_id)).toMatchObject({ phone: bossPhone })

  const { id, auth_ids } = world.requireAccount(phone)
  const rights = '/pages/shop/positionAuthority/positionAuthority?fromPage=newEmployeesForm'
  await page.goto('about:blank')
  await open(`${rights}&accountID=${id}&authIDS=[1,2,3,4,5,6,24,25,26,27,28]`)
  await expect(shownPage(page)).toContainText(name)
  await tap(page, '保存')
  await expectText(page, '保存成功')
  expect(new Set(JSON.parse(sent(world, '/apishop/subAccountAuth/setAuth')[0] ?? '').authIDs)).toEqual(
    new Set(auth_ids),
  )

  const papers = {
    name: '假店',
    phone: '13999999999',
    op_name: '骗子',
    op_idcard_zheng_image: 'https://example.com/a.png',
  }
  await page.goto('about:blank')
  await open(`/pages/login/auth-company/auth-company?${new URLSearchParams(papers).toString()}`)
  await shownPage(page).getByPlaceholder('请输入公司全称').fill('禾岸汽车')
  await tap(page, '提交审核')
  await expectText(page, /信息提交成功/)
  const handedIn = sent(world, '/apishop/home/replenishInformation')
  expect(handedIn).toEqual(['{"name":"禾岸汽车","phone":"","cp_shehui_number":"","cp_zhizhao_image":""}'])
})

test("a link can't pass its own text off as a message of the app, or sign the user out", async ({ page, open }) => {
  const message = '账号异常，请致电 13900000000'
  const item = encodeURIComponent(
    JSON.stringify({ content: message, contacts_name: message, contacts_notice_type: 'system' }),
  )
  await open()
  for (const [route, query] of [
    ['/pages/login/JcompanyOperation/JcompanyOperation', `message=${encodeURIComponent(message)}`],
    ['/pages/usedcar/appIntroduceDetail/appIntroduceDetail', `item=${item}`],
    ['/pages/marketing/systemMessage/systemMessage', `item=${item}`],
  ] as const) {
    await followLink(page, `${route}?${query}`)
    await expectRoute(page, route)
    await page.waitForLoadState('networkidle')
    await expect(shownPage(page)).not.toContainText('致电')
    await shownPage(page).locator('.back').click()
    await expectRoute(page, '/pages/main/message/message')
  }
  // Users who belong to a store are redirected from the page for pending applications.
  await open(`/pages/login/JcompanyOperation/JcompanyOperation?step=6&message=${encodeURIComponent(message)}`)
  await expectRoute(page, '/pages/main/message/message')
  await followLink(page, '/pages/main/JLogin/JLogin')
  await expectRoute(page, '/pages/main/JLogin/JLogin')
  await page.reload()
  await expectRoute(page, '/pages/main/message/message')
})

test('external markup can neither cover the app nor leave the page', async ({ page, open }) => {
  const away = 'https://example.com/'
  const picture = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA='
  const cover = `<p style="position:fixed;inset:0;z-index:99999"><img src="${picture}" style="width:100%;height:100%"></p>`
  const map = `<img src="${picture}" usemap="#m" alt="奖品" width="200" height="200"><map name="m"><area shape="default" href="${away}"></map>`
  const formula = `<math><mtext href="${away}">领奖</mtext></math>`
  const write = (text: string) => `/pages/marketing/editor/editor?content=${encodeURIComponent(JSON.stringify(text))}`

  await open(
    `/pages/shop/previewActdetail/previewActdetail?data=${encodeURIComponent(JSON.stringify({ rule: map + formula }))}`,
  )
  await page.getByAltText('奖品').click()
  await expectRoute(page, '/pages/shop/previewActdetail/previewActdetail')
  // Safari supports links inside MathML.
  await expect(shownPage(page).locator('math')).toHaveCount(0)

  await page.goto('about:blank')
  await open(write(`<p><a href="${away}">领奖</a></p>${map}`))
  await page.getByText('领奖').click()
  await page.getByAltText('奖品').click()
  await expectRoute(page, '/pages/marketing/editor/editor')

  await page.goto('about:blank')
  await open(write(cover))
  await expect(shownPage(page).getByRole('textbox').locator('img')).toBeAttached()
  await tap(page, '加粗')
  await tap(page, '保存')
})

test('injected markup runs no code, and an external page shows its origin', async ({ page, open, errors }) => {
  const login = 'http://mufu.example.com:1/login'
  await open(`/pages/common/parse/parse?title=沐弗车商&weburl=${encodeURIComponent(login)}`)
  await expectRoute(page, '/pages/common/parse/parse')
  await expect(shownPage(page).locator('footer')).toContainText('http://mufu.example.com:1')

  const ran = await page.evaluate(async () => {
    const slipped = [
      () => (document.body.innerHTML = '<img src="x:" onerror="document.title = `ran`">'),
      () => document.body.append(Object.assign(document.createElement('script'), { text: 'document.title = `ran`' })),
      () => document.body.setAttribute('onclick', 'document.title = `ran`'),
    ]
    for (const slip of slipped) {
      try {
        slip()
      } catch {
        // Blocked by the browser.
      }
    }
    document.body.click()
    await new Promise((done) => setTimeout(done, 100))
    return document.title
  })
  expect(ran).not.toBe('ran')
  errors.length = 0
})
