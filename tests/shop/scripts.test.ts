import type { Page } from '@playwright/test'
import { scriptsOf } from '../../server/areas/speechcraft/sample'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const SCRIPTS = '/pages/shop/verbalTrick/verbalTrick'
const DETAIL = '/pages/shop/verbalTrickDetail/verbalTrickDetail'
const FORM = '/pages/shop/verbalTrickForm/verbalTrickForm'

const show = (page: Page, kind: string) => shownPage(page).getByRole('tab', { name: kind }).click()

test("a template can be copied to the store's scripts, changed and deleted", async ({ page, open, world }) => {
  const tile = (text: string) => shownPage(page).getByRole('button', { name: text })
  await open(SCRIPTS)
  await tile('未接通后的短信').click()
  await tap(page, '导入至企业话术')
  await expectRoute(page, FORM)
  await tap(page, '保存')
  await expectText(page, '分组名称不能为空')
  await shownPage(page).getByText('请选择分组').click()
  await expect(shownPage(page).getByRole('button', { name: '完成' })).toHaveCount(0)
  await shownPage(page).getByText('置换客户').click()
  await tap(page, '完成')
  await tap(page, '保存')
  await expectText(page, '添加成功')
  await expectRoute(page, DETAIL)
  expect(sent(world, '/apishop/speechcraft/add')).toEqual([
    expect.stringMatching(/"groupID":4,"type":2,"title":"未接通后的短信"/),
  ])

  await tap(page, '返回')
  await show(page, '企业话术')
  await tile('未接通后的短信').click()
  await tap(page, '编辑')
  await shownPage(page).getByLabel('标题').fill('没接电话')
  await tap(page, '保存')
  await expectRoute(page, DETAIL)
  await expect(shownPage(page).getByText('没接电话')).toBeVisible()
  await tap(page, '返回')

  await tile('没接电话').click({ delay: 700 })
  await expectRoute(page, SCRIPTS)
  await tap(page, '删除')
  await expectText(page, '删除成功')
  await expect(tile('没接电话')).toHaveCount(0)
  expect(scriptsOf(world).scripts.filter(({ title }) => title === '没接电话')).toHaveLength(0)
})

test('the draft of a new script is restored only for a new one', async ({ page, open, world }) => {
  const greeting = scriptsOf(world).scripts.find(({ title }) => title === '加微信时的问候')
  if (greeting) greeting.content = greeting.content.padEnd(800, '。')
  await open(SCRIPTS)
  await show(page, '个人话术')
  await tap(page, '添加话术')
  await shownPage(page).getByLabel('标题').fill('周末有空吗')
  await tap(page, '取消')
  await expectText(page, '是否保存后退出？')
  await page.getByRole('button', { name: '确认' }).click()
  await expectRoute(page, SCRIPTS)

  await shownPage(page).getByRole('button', { name: '加微信时的问候' }).click()
  await tap(page, '编辑')
  await expect(shownPage(page).getByLabel('标题')).toHaveValue('加微信时的问候')
  // Longer than the field allows.
  await expect(shownPage(page).getByLabel('内容')).toHaveValue(greeting?.content ?? '')
  await open(`${FORM}?formType=add_group_sel&type=3`)
  await expect(shownPage(page).getByLabel('标题')).toHaveValue('周末有空吗')
})

test.describe('a salesperson', () => {
  test.use({ account: phoneOf.salesperson })

  test("reads the store's scripts and writes their own", async ({ page, open }) => {
    const add = shownPage(page).getByRole('button', { name: '添加话术' })
    await open(SCRIPTS)
    await show(page, '企业话术')
    await expect(shownPage(page).getByRole('button', { name: '旧车评估说明' })).toBeVisible()
    await expect(add).toHaveCount(0)
    await show(page, '个人话术')
    await expect(add).toBeVisible()
    await tap(page, '分组管理')
    await tap(page, '添加分组')
    await page.getByPlaceholder('输入分组名称').fill('常用 <b>')
    await page.getByRole('button', { name: '确认' }).click()
    await expectText(page, '常用 <b>')
    await tap(page, '返回')
    await expectText(page, '常用 <b>')
  })
})
