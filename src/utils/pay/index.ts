import { requestPayment, type Payment } from '@/runtime/device'
import { underway } from '../request'

/** Pages read the failure's `errCode` out of its JSON text. A phone that drops the app meanwhile leaves it unsure. */
const pay =
  (provider: Payment['provider']) =>
  async (orderInfo: unknown): Promise<string> => {
    const mark = Symbol(provider)
    underway.add(mark)
    try {
      return JSON.stringify(await requestPayment({ provider, orderInfo }))
    } catch (failure) {
      throw JSON.stringify(failure)
    } finally {
      underway.delete(mark)
    }
  }

export const payWxpay = pay('wxpay')
export const payAlipay = pay('alipay')
