import { askOutside, mustSucceed } from './outside'
import { ability } from './shell'

export interface Payment {
  provider: 'wxpay' | 'alipay'
  /** As the server gave it: a record for WeChat, a text for Alipay. */
  orderInfo: unknown
}

/** Rejects with `errCode` and `errMsg`. */
export const requestPayment = ability('requestPayment', ({ provider, orderInfo }: Payment): Promise<void> => {
  const alipay = provider === 'alipay'
  return mustSucceed(
    { title: alipay ? '支付宝支付' : '微信支付', details: alipay ? alipayOrder(orderInfo) : weixinOrder(orderInfo) },
    'requestPayment',
    alipay ? { cancel: 6001, failure: 4000 } : undefined,
  )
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

function alipayOrder(orderInfo: unknown) {
  const order = fields(fields(orderInfo).biz_content)
  return { 金额: order.total_amount && `¥${order.total_amount}`, 商品: order.subject, 订单号: order.out_trade_no }
}

function weixinOrder(orderInfo: unknown) {
  const order = fields(orderInfo)
  return { 商户: order.partnerid, 预付单号: order.prepayid }
}

export interface Authorisation {
  /** 200 when the user has agreed. */
  code: number
  data: { authCode?: string }
}

export const authorizeAlipay = ability('authorizeAlipay', async (_authString: string): Promise<Authorisation> => {
  const outcome = await askOutside({ title: '支付宝授权', details: { 授权内容: '获取支付宝账户信息' } })
  return outcome === 'success' ? { code: 200, data: { authCode: `auth-${Date.now()}` } } : { code: 0, data: {} }
})
