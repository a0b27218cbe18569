import { expect, test } from 'vitest'
import { simulations } from '@/runtime/device/simulation'
import { payAlipay, payWxpay } from '.'

test('payments return their result as JSON', async () => {
  const paid = payWxpay({ prepayid: 'wx1' })
  simulations[0]?.answer('success')
  expect(JSON.parse(await paid)).toEqual({ errMsg: 'requestPayment:ok' })

  const failed = payAlipay('biz_content={}')
  simulations[0]?.answer('cancel')
  const reason = await failed.catch((text: string) => JSON.parse(text))
  expect(reason.errCode).toBe(6001)
})
