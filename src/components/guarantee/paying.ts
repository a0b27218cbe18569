import { payDeposit, type Deposit } from '@/calls/guarantee'
import { ALIPAY, paymentOrder } from '@/model/guaranteeForm'
import { recordLike } from '@/model/rows'
import { usePage } from '@/runtime/pages'
import { withLoading, showModal } from '@/runtime/ui'
import { payAlipay, payWxpay } from '@/utils/pay'
import { fromJson } from '@/utils/record'

const reasonIn = (failure: unknown) =>
  recordLike({ errCode: '' }, typeof failure === 'string' ? fromJson(failure) : {}).errCode

/**
 * Pays a deposit in a payment app and confirms it to the user. Otherwise returns the error message. Stops if the user
 * has left the page. To be called inside a `useSubmit`.
 */
export function usePayment() {
  const page = usePage()

  return async (deposit: Deposit, payType: number, { tellsCode = false } = {}): Promise<string | undefined> => {
    const answer = await page.whenVisible(withLoading(payDeposit(deposit, payType)))
    if ('failed' in answer) return answer.failed || '支付失败'
    const order = paymentOrder(answer.data, payType)
    if (!order) return '订单支付状态错误'
    try {
      await page.whenVisible((payType === ALIPAY ? payAlipay : payWxpay)(order))
    } catch (failure) {
      return tellsCode && payType === ALIPAY ? `支付失败:${reasonIn(failure)}` : '支付失败'
    }
    // Clear the form now, as the phone may close the app before the message is read.
    page.formSent()
    const content = '您已成功发起交易，请等待资源方响应或直接联系线下交易事宜。'
    await showModal({ title: '提示', content, showCancel: false })
  }
}
