import { materialsOf } from '../../server/areas/material'
import { expect, expectRoute, expectText, shownPage, tap, test } from '../helpers/phone'

test('a changed material appears in its list', async ({ page, open, world }) => {
  await open('/pages/management/fodderManagement/fodderManagement')
  await shownPage(page).getByText('金融方案').first().click()
  await shownPage(page).getByRole('textbox').fill('金融方案：首付 20%')
  await tap(page, '保存')

  await expectRoute(page, '/pages/management/fodderManagement/fodderManagement')
  await expectText(page, '金融方案：首付 20%')
  expect(materialsOf(world).filter(({ content }) => content === '金融方案：首付 20%')).toHaveLength(1)
})
