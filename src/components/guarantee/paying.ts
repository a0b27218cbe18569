import { payDeposit, type Deposit } from '@/calls/guarantee'
import { ALIPAY, paymentOrder } from '@/model/guaranteeForm'
import { recordLike } from '@/model/rows'
import { usePage } from '@/runtime/pages'
import { covered, showModal } from '@/runtime/ui'
import { payAlipay, payWxpay } from '@/utils'
import { fromJson } from '@/utils/record'

const reasonIn = (failure: unknown) =>
  recordLike({ errCode: '' }, typeof failure === 'string' ? fromJson(failure) : {}).errCode

/**
 * `const pay = usePayment()`, inside a `useSubmit`: pays a deposit through the phone and tells that it is paid, else
 * gives the reason in words. Whoever has left the page meanwhile is asked for no money.
 */
export function usePayment() {
  const page = usePage()

  return async (deposit: Deposit, payType: number, { tellsCode = false } = {}): Promise<string | undefined> => {
    const answer = await page.here(covered(payDeposit(deposit, payType)))
    if ('failed' in answer) return answer.failed || '支付失败'
    const order = paymentOrder(answer.data, payType)
    if (!order) return '订单支付状态错误'
    try {
      await page.here((payType === ALIPAY ? payAlipay : payWxpay)(order))
    } catch (failure) {
      return tellsCode && payType === ALIPAY ? `支付失败:${reasonIn(failure)}` : '支付失败'
    }
    // The phone may drop the app before this is read.
    page.formSent()
    const content = '您已成功发起交易，请等待资源方响应或直接联系线下交易事宜。'
    await showModal({ title: '提示', content, showCancel: false })
  }
}
