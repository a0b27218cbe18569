import { requestPayment, type Payment } from '@/runtime/device'
import { pendingWrites } from '../request'

/**
 * Rejects with JSON text, from which pages read `errCode`. Until then, the payment counts as pending: if the phone
 * closes the app, its outcome is unknown.
 */
const pay =
  (provider: Payment['provider']) =>
  async (orderInfo: unknown): Promise<string> => {
    const mark = Symbol(provider)
    pendingWrites.add(mark)
    try {
      return JSON.stringify(await requestPayment({ provider, orderInfo }))
    } catch (failure) {
      throw JSON.stringify(failure)
    } finally {
      pendingWrites.delete(mark)
    }
  }

export const payWxpay = pay('wxpay')
export const payAlipay = pay('alipay')
