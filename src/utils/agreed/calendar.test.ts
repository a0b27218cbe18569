import { expect, test } from 'vitest'
import { modals } from '@/runtime/ui/feedback'
import { endOf, phone } from '../auth/phone.fixture'
import { checkCalendar } from './calendar'

test.each([
  [{}, 'given', undefined],
  [{ answer: 'refused' }, 'open', '无法访问日历'],
  [{ answer: 'broken' }, 'refused', '无法访问日历'],
  [{ platform: 'ios' }, 'given', undefined],
  [{ platform: 'ios', answer: 'refused' }, 'open', '无法访问日历'],
])('checkCalendar with %j: %s', async (state, end, title) => {
  Object.assign(phone, state)
  expect([await endOf(checkCalendar()), modals[0]?.options.title]).toEqual([end, title])
})
