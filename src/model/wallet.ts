export const blankAlipay = {
  /** 1 when an account is bound. */
  is_bind: 0,
  nick_name: '',
  alipay_user_id: '',
}
