import { beforeEach, expect, test, vi } from 'vitest'
import * as calls from '@/calls/guarantee'
import type { Answer } from '@/runtime/answer'
import { simulations } from '@/runtime/device/simulation'
import { goBack } from '@/runtime/pages'
import { openForm } from '@/runtime/pages/page.fixture'
import { modals } from '@/runtime/ui/feedback'
import { usePayment } from './paying'

const deposit = { orderID: 5, payMoney: '2000.00' }
const order = { data: { result: 'biz_content={}' } }
beforeEach(() => {
  simulations.splice(0)
  modals.splice(0)
})

test('a paid deposit is confirmed, and a cancelled one returns its reason', async () => {
  vi.spyOn(calls, 'payDeposit').mockResolvedValue(order)
  const { result: pay } = await openForm(usePayment)
  const given = pay(deposit, 2, { tellsCode: true })
  await vi.waitFor(() => expect(simulations).toHaveLength(1))
  simulations[0]?.answer('cancel')
  expect(await given).toBe('支付失败:6001')

  const paid = pay(deposit, 2)
  await vi.waitFor(() => expect(simulations).toHaveLength(1))
  simulations[0]?.answer('success')
  await vi.waitFor(() => expect(modals).toHaveLength(1))
  modals[0]?.answer('confirm')
  expect(await paid).toBeUndefined()
})

test('no payment is requested after the user has left the page', async () => {
  let send: (answer: Answer<unknown>) => void = () => {}
  vi.spyOn(calls, 'payDeposit').mockReturnValue(new Promise((resolve) => (send = resolve)))
  const { result: pay } = await openForm(usePayment)
  void pay(deposit, 2)
  goBack()
  await vi.waitFor(() => expect(calls.payDeposit).toHaveBeenCalled())
  await new Promise((resolve) => setTimeout(resolve))
  send(order)
  await new Promise((resolve) => setTimeout(resolve))
  expect(simulations).toHaveLength(0)
})
