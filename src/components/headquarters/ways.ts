import type { ReceiveOrderForm } from '@/model/receiveOrder'

type Field = keyof ReceiveOrderForm

const everywhere: Field[] = [
  'newDateCn',
  'customer_name',
  'idcard_front',
  'loan_approved_quota',
  'loanObligations',
  'purchaseContract',
  'platformDeposit',
]

/** In what a new order and one that is changed differ, as forms. */
export const orderWays = {
  create: {
    /** How the colour pickers know their form. */
    source: 'collect-single-form',
    /** The colours stay when another model is chosen. */
    keepsColours: true,
    /** Pictures are made smaller to this quality. */
    quality: 60,
    /** Pictures of one kind. */
    most: Infinity,
    hints: { carxing_appearance: '请选择外观颜色', carxing_interior: '请选择内饰颜色' },
    starred: new Set<Field>([
      ...everywhere,
      'chexingInfo',
      'carxing_appearance',
      'carxing_interior',
      'isPadFunded',
      'dzCurrent',
      'isLoans',
      'invoice_price',
    ]),
    /** The list is in sight again before the pictures set out. */
    uploadDelay: 1500,
  },
  change: {
    source: 'collect-single-edit',
    keepsColours: false,
    quality: undefined,
    most: 9,
    hints: { carxing_appearance: '请选择外观', carxing_interior: '请选择内饰' },
    starred: new Set<Field>(everywhere),
    uploadDelay: 0,
  },
} as const

export type OrderWay = (typeof orderWays)[keyof typeof orderWays]
