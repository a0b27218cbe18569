import { beforeEach, expect, test, vi } from 'vitest'
import type { AccountRecord } from '@/model/account'
import { topPage } from '@/runtime/pages'
import { openForm } from '@/runtime/pages/page.fixture'
import { modals, notice } from '@/runtime/ui/feedback'
import { ifVerified } from './audit'
import { connectSession } from './session'

const reviewing = '资料审核中，请留意通知短信'

/** The account has no states until it is reloaded. */
function signIn(identity?: number, company?: number) {
  let account = {}
  const reload = async () => {
    account = {
      phone: '13800001234',
      info: identity === undefined ? null : { op_idcard_status: identity, op_idcard_bohui_reason: '照片模糊' },
      shop: company === undefined ? null : { renzheng_status: company, renzheng_bohui_reason: '执照过期' },
    }
    return { data: account }
  }
  connectSession({ reload, account: () => account as AccountRecord })
}

beforeEach(() => {
  modals.splice(0)
  notice.value = undefined
})

test.each([
  [1, 1, 'goes on', undefined],
  [1, 3, 'goes on', undefined],
  [1, -1, 'goes on', undefined],
  [undefined, undefined, 'goes on', undefined],
  [2, 0, 'stopped', '照片模糊'],
  [2, 2, 'stopped', '照片模糊'],
  [0, 2, 'stopped', '执照过期'],
  [0, 1, 'stopped', reviewing],
  [1, 0, 'stopped', reviewing],
])('identity %s, company %s: %s', async (identity, company, end, told) => {
  signIn(identity, company)
  const lead = vi.fn()
  await ifVerified(lead)
  expect([
    lead.mock.calls.length > 0 ? 'goes on' : 'stopped',
    modals[0]?.options.content ?? notice.value?.title,
  ]).toEqual([end, told])
})

test('rejected papers can be submitted again', async () => {
  await openForm(() => {})
  signIn(2, 1)
  await ifVerified(() => {})
  expect(modals[0]?.options).toMatchObject({ title: '身份认证未通过', confirmText: '重新提交' })
  modals[0]?.answer('confirm')
  await new Promise((resolve) => setTimeout(resolve))
  expect([topPage()?.route, topPage()?.query.phone]).toEqual([
    '/pages/login/edit-realname/edit-realname',
    '13800001234',
  ])
})

test.each<[known: AccountRecord | null, goesOn: boolean, told: string | undefined]>([
  [{ id: 7 }, true, undefined],
  [null, false, '系统繁忙'],
])('if the account fails to reload, its last known state counts: %o', async (known, goesOn, told) => {
  connectSession({ reload: async () => ({ failed: '系统繁忙' }), account: () => known })
  const lead = vi.fn()
  await ifVerified(lead)
  expect([lead.mock.calls.length > 0, notice.value?.title]).toEqual([goesOn, told])
})

test('on a slow connection, only the last tap continues, and only on its own page', async () => {
  await openForm(() => {})
  signIn(1, 1)
  const lead = vi.fn()
  const taps = () => Promise.all([ifVerified(lead), ifVerified(lead)])
  await taps()
  expect(lead).toHaveBeenCalledOnce()

  const late = taps()
  await openForm(() => {})
  await late
  expect(lead).toHaveBeenCalledOnce()
})
