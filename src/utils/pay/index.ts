import { requestPayment, type Payment } from '@/runtime/device'

/** Pages read the failure's `errCode` out of its JSON text. */
const pay = (provider: Payment['provider']) => (orderInfo: unknown) =>
  requestPayment({ provider, orderInfo }).then(
    (answer) => JSON.stringify(answer),
    (failure) => Promise.reject(JSON.stringify(failure)),
  )

export const payWxpay = pay('wxpay')
export const payAlipay = pay('alipay')
