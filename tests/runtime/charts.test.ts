import { expect } from '@playwright/test'
import { test } from '../helpers/harness'
import { drag } from '../helpers/phone'

test('dragging across a chart reads its values, dragging up scrolls the page', async ({ page }) => {
  await page.goto('#/pages/charts')
  const tip = page.locator('.one .tip')
  await expect(tip).toHaveText('18日 新增客户 18')
  const box = await page.locator('.one .plot').boundingBox()
  if (!box) throw new Error('The chart has no place')
  await drag(page, [box.x + 200, box.y + 60], [box.x + 24, box.y + 64])
  await expect(tip).toHaveText('1日 新增客户 10')
  await drag(page, [box.x + 100, box.y + 90], [box.x + 104, box.y - 60])
  await expect.poll(async () => (await page.locator('.one').boundingBox())?.y).toBeLessThan(0)
})

test('a few lines are labelled, and one of many is selected by its name', async ({ page }) => {
  await page.goto('#/pages/charts')
  await expect(page.locator('.few svg')).toContainText('市场部 22')
  const many = page.locator('.many')
  await many.getByRole('button', { name: '周以宁11' }).tap()
  await expect(many.locator('.tip')).toHaveText('31日 周以宁11 75')
})
