import { STAFF } from '../../server/areas/communication/chats'
import { chatsOf } from '../../server/areas/communication/conversations'
import { customersOf } from '../../server/areas/customer/sample'
import { materialsOf } from '../../server/areas/material'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

test('a material is sent to a customer and a colleague with the same id', async ({ page, open, world }) => {
  const boss = world.requireAccount(phoneOf.boss)
  const colleague = world.accounts.find(({ shop_id, id }) => shop_id === boss.shop_id && id !== boss.id)
  if (!colleague) throw new Error('The boss works alone')
  chatsOf(world).customers.push({ id: colleague.id, type: 0, name: '同号伙伴', phone: '', head_image: '', is_agent: 1 })

  // Longer than the field allows.
  const material = materialsOf(world).find(({ content }) => content.includes('保养提醒'))
  if (material) material.content = material.content.padEnd(2500, '。')

  await open('/pages/management/messageHelper/messageHelper')
  await tap(page, '开始群发')
  await tap(page, '发送')
  await expectText(page, '请输入内容')
  await shownPage(page).getByText('从素材管理中选择').click()
  await shownPage(page)
    .getByText('保养提醒')
    .first()
    .click({ position: { x: 9, y: 9 } })
  await expectRoute(page, '/pages/management/creatGroupMessage/creatGroupMessage')

  await shownPage(page).getByText('添加群发联系人').click()
  const people = shownPage(page).locator('.person')
  await shownPage(page).getByPlaceholder('搜索').fill('同号伙伴')
  await people.filter({ hasText: '同号伙伴' }).click()
  await shownPage(page).getByPlaceholder('搜索').fill(colleague.name)
  await people.filter({ hasText: colleague.name }).last().click()
  await tap(page, '确定(2)')
  // The connection dies unnoticed. The server keeps the message for the next attempt.
  for (const line of chatsOf(world).connectionsOf(boss.id)) line.cut('silent')
  await tap(page, '发送')
  await expectText(page, '发送失败，请稍后重试')
  await tap(page, '发送')
  await expectRoute(page, '/pages/management/messageHelper/messageHelper')

  const [message = '{}', ...again] = sent(world, '/apishop/batchsend').filter((body) => body?.includes('content'))
  expect(again).toEqual([])
  // Emoji are sent as HTML entities.
  const { content, to } = JSON.parse(message)
  expect(content).toContain('&#128663;')
  expect(content.length).toBeGreaterThan(2499)
  expect(to).toMatchObject([{ contacts_type: 0 }, { contacts_type: STAFF }])
  const { messages } = chatsOf(world).conversation(colleague.id, { id: boss.id, type: STAFF })
  await expect.poll(() => messages.filter(({ content }) => content.includes('保养提醒')).length).toBe(1)
  await expect.poll(() => messages.filter(({ msg_type }) => msg_type === 'image').length).toBe(3)
  await expect(shownPage(page).getByText(`发给:同号伙伴、${colleague.name}`)).toBeVisible()
})

test('selected people stay selected during a search', async ({ page, open, world }) => {
  await open('/pages/management/creatGroupMessage/creatGroupMessage')
  const add = () => shownPage(page).getByText('添加群发联系人').click()
  await add()
  const people = shownPage(page).locator('.person')
  for (const place of [0, 1, 2]) await people.nth(place).click()
  await tap(page, '确定(3)')
  const release = world.holdNext('/apishop/batchsend/contactList')
  await add()
  const search = shownPage(page).getByPlaceholder('搜索')
  await search.fill('没有这个人')
  await expectText(page, /暂无/)
  release()
  await search.fill('')
  await expect(people.first()).toHaveAttribute('aria-pressed', 'true')
  await tap(page, '确定(3)')
})

test('select all includes people that load later, and can be undone', async ({ page, open, world }) => {
  const release = world.holdNext('/apishop/batchsend/contactList')
  await open('/pages/management/customerContacts/customerContacts')
  await page.getByText('全选', { exact: true }).click()
  release()
  const people = shownPage(page).locator('.person')
  await expect(people.first()).toHaveAttribute('aria-pressed', 'true')
  await page.getByText('取消全选').click()
  await expect(people.first()).toHaveAttribute('aria-pressed', 'false')
})

/** Adds a thousand customers. With a `name`, all others are renamed to it. */
function addThousand(world: World, name?: string) {
  const boss = world.requireAccount(phoneOf.boss)
  const customers = customersOf(world)
  const own = customers.find(({ sub_account_id, user_id }) => sub_account_id === boss.id && user_id)
  if (!own) throw new Error('The boss has no customers')
  const one = { ...own }
  if (name) for (const customer of customers) customer.customer_name = name
  for (let i = 0; i < 1000; i++) customers.push({ ...one, id: world.newId() })
}

test("scrolling up through a thousand customers doesn't jump", async ({ page, open, world }) => {
  addThousand(world)
  await open('/pages/management/customerContacts/customerContacts')
  await expect(shownPage(page).locator('.person').first()).toBeVisible()
  const passed = await shownPage(page)
    .locator('.scroller')
    .evaluate(async (scroller) => {
      const scroll = async (way: number) => {
        scroller.scrollTop += way
        for (let i = 0; i < 4; i++) await new Promise(requestAnimationFrame)
      }
      await scroll(scroller.scrollHeight)
      const end = scroller.scrollTop
      for (let i = 0; i < 20; i++) await scroll(-350)
      return end - scroller.scrollTop
    })
  expect(Math.abs(passed - 7000)).toBeLessThan(100)
})

test('a jump in a long list ends on rows, even if the first ones are much higher', async ({ page, open, world }) => {
  addThousand(world, '林'.repeat(150))
  await open('/pages/management/customerContacts/customerContacts')
  await expect(shownPage(page).locator('.person').first()).toBeVisible()
  const rowsAfter = (way: number) =>
    shownPage(page)
      .locator('.scroller')
      .evaluate(async (scroller, way) => {
        scroller.scrollTop += way
        for (let i = 0; i < 30; i++) await new Promise(requestAnimationFrame)
        return [150, 400, 780].map((y) => document.elementFromPoint(100, y)?.closest('.person') instanceof Element)
      }, way)
  await rowsAfter(60_000)
  for (let leap = 0; leap < 8; leap++) expect(await rowsAfter(-1500)).toEqual([true, true, true])
})
