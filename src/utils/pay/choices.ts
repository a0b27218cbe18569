/** `payVal` is the server's code for the payment method. */
export const PAY_ACTION_LIST = [
  { img: '/static/pages/mine/pay-WeChat.png', txt: '微信支付', val: 'wecheatpay', payVal: 1 },
  { img: '/static/pages/mine/pay-alipay.png', txt: '支付宝支付', val: 'alipay', payVal: 2 },
] as const
