import { recommendedOf } from '../../server/areas/car/recommended'
import { phoneOf } from '../../server/people'
import { addressBook } from '../helpers/addresses'
import { expect, expectRoute, shownPage, tap, test } from '../helpers/phone'

const PREVIEW = '/pages/shop/storePreview/storePreview'

test('the store preview highlights an activity and disables everything else', async ({ page, open, server }) => {
  await open((await addressBook(server))(PREVIEW))
  const other = shownPage(page).getByRole('tab', { name: '新车直购' })
  await other.focus()
  await expect(other).not.toBeFocused()
  await shownPage(page).locator('.activity-card').click()
  await expectRoute(page, '/pages/shop/previewActdetail/previewActdetail')
  await tap(page, '退出')
  await expectRoute(page, PREVIEW)
})

test("the store preview shows the store's own data, and its recommended models can be edited", async ({
  page,
  open,
  world,
}) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const [car] = recommendedOf(world).filter((one) => one.shop_id === shop_id)
  await open(PREVIEW)
  await expect(shownPage(page).locator('article').first()).toContainText('到店啦')
  await shownPage(page).getByRole('tab', { name: '新车直购' }).click()
  const models = shownPage(page).locator('.recommended-row')
  await expect(models).toHaveCount(4)
  await models.first().click()
  await page.getByPlaceholder('请输入推荐语').fill('只剩一台')
  await tap(page, '提交')
  await expectRoute(page, PREVIEW)
  await expect(models.first()).toContainText('推荐理由：只剩一台')
  expect(car?.reason).toBe('只剩一台')
  await shownPage(page).getByRole('tab', { name: '二手好车' }).click()
  await expect(shownPage(page).locator('.used-car-row').first()).toBeVisible()
  await tap(page, '退出')
  await expectRoute(page, '/pages/marketing/modelsRecommend/modelsRecommend')
})
