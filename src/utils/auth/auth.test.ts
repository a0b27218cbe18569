import { expect, test } from 'vitest'
import { modals, notice } from '@/runtime/ui/feedback'
import { endOf, phone } from './phone.fixture'
import { checkContect } from '.'

test.each([
  [{}, 'given', undefined],
  [{ answer: 'refused' }, 'open', '无法访问通讯录信息'],
  [{ answer: 'refusedForGood' }, 'open', '无法访问通讯录信息'],
  [{ answer: 'broken' }, 'refused', '无法访问通讯录信息'],
  [{ opens: false }, 'open', undefined],
  [{ platform: 'ios', answer: 'refused' }, 'given', undefined],
  [{ platform: 'ios', opens: false }, 'refused', '无法访问通讯录信息'],
])('checkContect with %j: %s', async (state, end, title) => {
  Object.assign(phone, state)
  expect([await endOf(checkContect()), modals[0]?.options.title]).toEqual([end, title])
})

test("a message is shown if the contacts can't be read", async () => {
  phone.finds = false
  expect([await endOf(checkContect()), notice.value?.title]).toEqual(['open', '联系人获取失败'])
})
