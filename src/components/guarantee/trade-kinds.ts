interface TradeKind {
  sellerHint: string
  buyerHint: string
  carHint: string
  /** Messages for missing contact data. */
  missingMessages: { com_name: string; buy_phone: string }
  placeholder: string
  count: string
  day: string
  /** Marks day and visit as required, though neither is validated. */
  marksDay: boolean
  price: string
  depositType: 'number' | 'text'
  remark: string
  remarkHint: string
  remarkLength: number | undefined
  currency: string
  /** Disables the button until the agreement is accepted. Otherwise, a tap shows a message. */
  locksButton: boolean
  /** Shows the error code if a payment by Alipay fails. */
  tellsCode: boolean
}

/** Differences between trades from an offer and from a quote. */
export const kinds = {
  source: {
    sellerHint: '',
    buyerHint: '',
    carHint: '',
    missingMessages: { com_name: '请输入联系人', buy_phone: '请输入联系电话' },
    placeholder: '请输入',
    count: '数量(台)',
    day: '约定交车时间',
    marksDay: true,
    price: '销售价(万)',
    depositType: 'number',
    remark: '备注',
    remarkHint: '请输入补充信息',
    remarkLength: undefined,
    currency: '￥',
    locksButton: false,
    tellsCode: false,
  },
  quote: {
    sellerHint: '（请确认与以下卖车方交易）',
    buyerHint: '（请确认我方信息）',
    carHint: '（请确认车辆信息）',
    missingMessages: { com_name: '请选择联系人', buy_phone: '请选择联系电话' },
    placeholder: '',
    count: '数量',
    day: '确定交车时间',
    marksDay: false,
    price: '销售单价(万)',
    depositType: 'text',
    remark: '备注（选填）',
    remarkHint: '补充合同内容',
    remarkLength: 1000,
    currency: '',
    locksButton: true,
    tellsCode: true,
  },
} satisfies Record<string, TradeKind>
