import { FIRST_PRIVATE_CAR, privateCarFor } from '../../server/areas/ershouche'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, shownPage, tap, test } from '../helpers/phone'

const DETAIL = '/pages/client/usedCarDetail/usedCarDetail'

test('state, note and reward of a private seller can be changed, and an error changes nothing', async ({
  page,
  open,
  world,
}) => {
  await open('/pages/main/workbench/workbench')
  await shownPage(page).getByText('个人卖车', { exact: true }).last().click()
  await expectRoute(page, DETAIL)
  const boss = world.requireAccount(phoneOf.boss)
  const car = privateCarFor(world, boss, FIRST_PRIVATE_CAR)

  world.answerNext('/apishop/ershouche/edit_status', { code: 0, data: 0 })
  await tap(page, '修改状态')
  await page.getByRole('button', { name: '已联系' }).click()
  await expectText(page, '修改失败')
  await expect(shownPage(page).getByRole('main').getByText('未联系')).toBeVisible()
  await tap(page, '修改状态')
  await page.getByRole('button', { name: '已联系' }).click()
  await expect.poll(() => car?.jiaoyi_status).toBe('1')
  // This state is final, so it needs a confirmation.
  await tap(page, '修改状态')
  await page.getByRole('button', { name: '已失效' }).click()
  const question = page.getByRole('dialog', { name: '标记为已失效后不能再修改状态，也不能再奖励金币' })
  await question.getByRole('button', { name: '取消' }).click()
  await expect(question).toBeHidden()
  expect(car?.jiaoyi_status).toBe('1')

  await tap(page, '修改备注')
  await page.getByRole('textbox', { name: '备注' }).fill('周六上午来店')
  await expectText(page, '还可以输入294字')
  // The note survives a tap outside and a reload.
  await page.mouse.click(180, 60)
  await expect(page.getByRole('textbox', { name: '备注' })).toBeHidden()
  await page.reload()
  await tap(page, '修改备注')
  await expectText(page, '还可以输入294字')
  world.answerNext('/apishop/ershouche/edit_remark', { code: 0, data: 0 })
  await tap(page, '保存')
  await expectText(page, '修改失败')
  await expectText(page, '还可以输入294字')
  await tap(page, '保存')
  await expectText(page, '周六上午来店')
  await tap(page, '修改备注')
  await expectText(page, '还可以输入300字')
  await page.getByRole('textbox', { name: '备注' }).fill('周日')
  await tap(page, '取消')
  await tap(page, '修改备注')
  await expectText(page, '还可以输入300字')
  await tap(page, '取消')

  const coins = world.store(boss.shop_id)?.shopcoin ?? 0
  await tap(page, '奖励金币')
  await page.getByRole('button', { name: /^20000/ }).click()
  const release = world.holdNext('/apishop/ershouche/detail')
  const pay = page.locator('.reward-box').getByRole('button', { name: '奖励金币' })
  await pay.click()
  await expect(pay).toBeHidden()
  await tap(page, '奖励金币')
  release()
  await expect(shownPage(page).getByRole('main').getByText('20000金币')).toBeVisible()
  await expect(shownPage(page).getByRole('button', { name: '已奖金币' })).toBeDisabled()
  await expect(pay).toBeHidden()
  expect(world.store(boss.shop_id)?.shopcoin).toBe(coins - 20000)
})

test("a shared page shows the store's phone number, and a deleted lead is empty", async ({ page, open }) => {
  await open(`${DETAIL}?id=${FIRST_PRIVATE_CAR}&showShare=1`)
  await expectText(page, /门店电话：/)
  await expect(shownPage(page).getByText('交易单号')).toHaveCount(0)
  await expect(shownPage(page).getByRole('button', { name: '转发微信' })).toHaveCount(0)
  await open(`${DETAIL}?id=1`)
  await expectText(page, '暂无数据哦~')
})
