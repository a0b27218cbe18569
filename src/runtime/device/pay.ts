import { ability } from './shell'
import { simulate, simulateCall, type Done } from './simulation'

export interface Payment {
  provider: 'wxpay' | 'alipay'
  /** As received from the server: an object for WeChat, a text for Alipay. */
  orderInfo: unknown
}

/**
 * Notifies the server before the app learns of the payment, as a payment service does. Fails if the order is already
 * paid.
 */
async function settled(answer: Promise<Done>, { notify_url, out_trade_no }: Record<string, string>): Promise<Done> {
  const done = await answer
  if (!notify_url) return done
  const headers = { 'content-type': 'application/json' }
  const response = await fetch(notify_url, { method: 'POST', headers, body: JSON.stringify({ out_trade_no }) })
  if (response.ok) return done
  throw { errCode: 4000, errMsg: 'requestPayment:fail' }
}

/** Rejects with `errCode` and `errMsg`. */
export const requestPayment = ability('requestPayment', ({ provider, orderInfo }: Payment): Promise<Done> => {
  const order = fields(orderInfo)
  if (provider === 'wxpay') {
    const details = { 商户号: order.partnerid, 预付单号: order.prepayid }
    return settled(simulateCall({ title: '微信支付', amount: order.total_amount, details }, 'requestPayment'), order)
  }
  const bill = fields(order.biz_content)
  const details = { 商品: bill.subject, 订单号: bill.out_trade_no }
  const question = { title: '支付宝支付', amount: bill.total_amount, details }
  return settled(simulateCall(question, 'requestPayment', { cancel: 6001, failure: 4000 }), { ...order, ...bill })
})

function fields(value: unknown): Record<string, string> {
  if (typeof value === 'string') {
    try {
      return fields(JSON.parse(value))
    } catch {
      return Object.fromEntries(new URLSearchParams(value))
    }
  }
  if (typeof value !== 'object' || value === null) return {}
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, String(field)]))
}

export interface Authorisation {
  /** 200 when the user has agreed. */
  code: number
  data: { authCode?: string }
}

export const authorizeAlipay = ability('authorizeAlipay', async (_authString: string): Promise<Authorisation> => {
  const outcome = await simulate({ title: '支付宝授权', details: { 授权内容: '获取支付宝账户信息' } })
  return outcome === 'success' ? { code: 200, data: { authCode: `auth-${Date.now()}` } } : { code: 0, data: {} }
})
