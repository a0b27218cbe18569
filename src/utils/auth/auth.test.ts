import { beforeEach, expect, test, vi } from 'vitest'
import { modals, notice } from '@/runtime/ui/feedback'
import { checkCalendar, checkContect } from '.'

const phone = vi.hoisted(() => {
  const phone = {
    platform: 'android',
    answer: 'granted',
    opens: true,
    finds: true,
    systemInfo: () => ({ platform: phone.platform }),
    async requestPermission(name: string) {
      if (phone.answer === 'broken') throw new Error('broken')
      return { [phone.answer]: [name] }
    },
    isPermissionGranted: async () => phone.answer === 'granted',
    openContacts: async () => {
      if (!phone.opens) throw new Error('refused')
    },
    findContacts: async () => {
      if (!phone.finds) throw new Error('failed')
      return [{ displayName: '何佳', phoneNumbers: [{ value: '139 0000 0102' }] }]
    },
  }
  window.phone = phone
  return phone
})

/** How the question ends within a moment: some are left open on purpose. */
const endOf = (work: Promise<unknown>) =>
  Promise.race([
    work.then(
      () => 'given',
      () => 'refused',
    ),
    new Promise((resolve) => setTimeout(resolve, 5, 'open')),
  ])

beforeEach(() => {
  Object.assign(phone, { platform: 'android', answer: 'granted', opens: true, finds: true })
  modals.splice(0)
})

test.each([
  [{}, 'given', undefined],
  [{ answer: 'refused' }, 'open', '无法访问通讯录信息'],
  [{ answer: 'refusedForGood' }, 'open', '无法访问通讯录信息'],
  [{ answer: 'broken' }, 'refused', '无法访问通讯录信息'],
  [{ opens: false }, 'open', undefined],
  [{ platform: 'ios', answer: 'refused' }, 'given', undefined],
  [{ platform: 'ios', opens: false }, 'refused', '无法访问通讯录信息'],
])('contacts with %j are %s', async (state, end, title) => {
  Object.assign(phone, state)
  expect([await endOf(checkContect()), modals[0]?.options.title]).toEqual([end, title])
})

test('contacts that can not be read are told', async () => {
  phone.finds = false
  expect([await endOf(checkContect()), notice.value?.title]).toEqual(['open', '联系人获取失败'])
})

test.each([
  [{}, 'given', undefined],
  [{ answer: 'refused' }, 'open', '无法访问日历'],
  [{ answer: 'broken' }, 'refused', '无法访问日历'],
  [{ platform: 'ios' }, 'given', undefined],
  [{ platform: 'ios', answer: 'refused' }, 'open', '无法访问日历'],
])('the calendar with %j is %s', async (state, end, title) => {
  Object.assign(phone, state)
  expect([await endOf(checkCalendar()), modals[0]?.options.title]).toEqual([end, title])
})
