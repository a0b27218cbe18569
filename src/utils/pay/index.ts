import { requestPayment, type Payment } from '@/runtime/device'
import { underway } from '../request'

/**
 * Rejects with JSON text, from which pages read `errCode`. Until then, the payment counts as pending: if the phone
 * closes the app, its outcome is unknown.
 */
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
