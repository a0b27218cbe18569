import type { ReceiveOrderForm } from '@/model/receiveOrder'

type Field = keyof ReceiveOrderForm

const alwaysRequired: Field[] = [
  'newDateCn',
  'customer_name',
  'idcard_front',
  'loan_approved_quota',
  'loanObligations',
  'purchaseContract',
  'platformDeposit',
]

/** Differences between the forms for new and existing orders. */
export const formVariants = {
  create: {
    /** Identifies the form on the colour pickers' pages. */
    source: 'collect-single-form',
    /** The colours stay when another model is chosen. */
    keepsColours: true,
    /** Quality of compressed photos. If undefined, photos aren't compressed. */
    quality: 60,
    /** Maximum number of photos of one kind. */
    max: Infinity,
    hints: { carxing_appearance: '请选择外观颜色', carxing_interior: '请选择内饰颜色' },
    required: new Set<Field>([
      ...alwaysRequired,
      'chexingInfo',
      'carxing_appearance',
      'carxing_interior',
      'isPadFunded',
      'dzCurrent',
      'isLoans',
      'invoice_price',
    ]),
    /** Milliseconds before the photos are uploaded, so that the list is visible again first. */
    uploadDelay: 1500,
  },
  change: {
    source: 'collect-single-edit',
    keepsColours: false,
    quality: undefined,
    max: 9,
    hints: { carxing_appearance: '请选择外观', carxing_interior: '请选择内饰' },
    required: new Set<Field>(alwaysRequired),
    uploadDelay: 0,
  },
} as const

export type FormVariant = (typeof formVariants)[keyof typeof formVariants]
