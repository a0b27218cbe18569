import type { CarInfo } from './carParameters'
import { type Amount, numberOf } from './money'
import { recordLike } from './rows'

/** Attachments for headquarters, with their labels. */
export const attachmentKinds = {
  idCardFront: '身份证正面照片',
  idCardReverse: '身份证反面照片',
  loanObligations: '贷款批复凭证',
  purchaseContract: '原合同图片',
  platformDeposit: '已付总部定金凭证',
} as const

export type AttachmentKind = keyof typeof attachmentKinds

/** Types that allow several pictures. */
export const proofKinds = ['loanObligations', 'purchaseContract', 'platformDeposit'] as const

export type ProofKind = (typeof proofKinds)[number]

/** A car that a store orders from headquarters for a customer. */
const blankReceiveOrder = {
  id: 0,
  out_trade_no: '',
  status: 0,
  /** The author, who alone may change it. */
  sub_account_id: 0,
  subAccount: { name: '', head_image: '' },
  shop: { name: '' },
  create_time: 0,
  update_time: 0,
  receive_time: 0,
  customer_name: '',
  pinpai_id: 0,
  pinpai_name: '',
  chexi_id: 0,
  chexi_name: '',
  /** 0 for a custom model, whose name doesn't include brand and series. */
  carxing_id: 0,
  carxing_name: '',
  carxing_appearance: '',
  carxing_interior: '',
  carxing_guide_price: '',
  carxing_seats_num: '',
  carxing_displacement: '',
  is_advance: 0,
  advance_type: '',
  /** Amount granted by headquarters. */
  advance_amount: '',
  is_loan: 0,
  loan_approved_quota: '',
  is_manufacturer_finance: 0,
  invoice_price: '',
  quotation_amount: '',
  freight: '',
  attachment: [{ id: 0, type: '', file_path: '' }],
}

export type ReceiveOrder = typeof blankReceiveOrder

export const receiveOrderOf = (sent: unknown) => recordLike(blankReceiveOrder, sent)

export const REVIEWED_BY_HEADQUARTERS = 1
export const AWAITS_CONFIRMATION = 2
export const AWAITS_STORE = 3
export const FINISHED = 99
export const VOIDED = -1

/** In the order of the filter. */
export const orderStates = [
  { status: REVIEWED_BY_HEADQUARTERS, name: '审核中', text: '审核中', colour: '#4FD5AA' },
  { status: AWAITS_CONFIRMATION, name: '待确认', text: '待门店确认', colour: '#F13131' },
  { status: AWAITS_STORE, name: '待处理', text: '待门店处理', colour: '#F13131' },
  { status: VOIDED, name: '已取消', text: '已取消', colour: '#999999' },
  { status: FINISHED, name: '已完成', text: '已完成', colour: '#4FD5AA' },
]

export const stateOf = ({ status }: Pick<ReceiveOrder, 'status'>) =>
  orderStates.find((state) => state.status === status) ?? { text: '', colour: '' }

/** Headquarters advances the money from its own finance, or from store funds under its control. */
export const advanceWays = ['自营金融', '门店控款'] as const
const advanceTypes = ['self', 'control'] as const

export const advanceWayOf = ({ advance_type }: Pick<ReceiveOrder, 'advance_type'>) =>
  advance_type === advanceTypes[0] ? 0 : 1

/** Amounts that headquarters can still advance. */
export const blankQuota = { control_available_quota: '', self_available_quota: '' }

type CatalogueCar = Pick<CarInfo, 'id' | 'pinpai_id' | 'chexi_id' | 'fullname'> & { price: Amount }

interface TypedCar {
  pinpai_id: number | string
  pinpai_name: string
  chexi_id: number | string
  chexi_name: string
  model_name: string
}

/** Form of an order. Pictures are URLs, or names of photos waiting on this phone. */
export const blankForm = () => ({
  newDateCn: '',
  dateStmp: 0,
  customer_name: '',
  chexingInfo: null as CatalogueCar | null,
  inputModelInfo: null as TypedCar | null,
  /** 1 for a custom model. */
  is_custom_car_model: 0,
  carxing_appearance: '',
  carxing_interior: '',
  /** For custom models; others have the catalogue's price. */
  price: '',
  /** From the catalogue, or typed. */
  seats_num: '' as number | string,
  displacement: '' as number | string,
  isPadFunded: false,
  dzCurrent: 1,
  isLoans: false,
  isManufacturersJr: false,
  loan_approved_quota: '',
  invoice_price: '',
  idcard_front: '',
  idcard_reverse: '',
  loanObligations: [] as string[],
  purchaseContract: [] as string[],
  platformDeposit: [] as string[],
})

export type ReceiveOrderForm = ReturnType<typeof blankForm>

/** Fields stored in a draft: car, customer and payment. */
const draftFields = [
  'newDateCn',
  'dateStmp',
  'customer_name',
  'chexingInfo',
  'inputModelInfo',
  'carxing_appearance',
  'carxing_interior',
  'seats_num',
  'displacement',
  'isPadFunded',
  'isLoans',
  'dzCurrent',
  'isManufacturersJr',
  'idcard_front',
  'idcard_reverse',
  'is_custom_car_model',
  'price',
] as const satisfies (keyof ReceiveOrderForm)[]

export const draftOf = (form: ReceiveOrderForm) => Object.fromEntries(draftFields.map((field) => [field, form[field]]))

export function modelName({ is_custom_car_model, chexingInfo, inputModelInfo: typed }: ReceiveOrderForm) {
  if (!is_custom_car_model) return chexingInfo?.fullname ?? ''
  return typed ? typed.pinpai_name + typed.chexi_name + typed.model_name : ''
}

const withoutCommas = (typed: string) => typed.replaceAll(',', '')

/** Request body, in the order that headquarters expects. */
export function orderBody(form: ReceiveOrderForm) {
  const typed = form.is_custom_car_model ? form.inputModelInfo : null
  const known = form.is_custom_car_model ? null : form.chexingInfo
  return {
    receive_time: form.dateStmp,
    customer_name: form.customer_name,
    pinpai_id: (typed ?? known)?.pinpai_id ?? '',
    chexi_id: (typed ?? known)?.chexi_id ?? '',
    carxing_name: typed?.model_name ?? known?.fullname ?? '',
    carxing_id: known?.id ?? '',
    carxing_appearance: form.carxing_appearance,
    carxing_interior: form.carxing_interior,
    carxing_guide_price: known ? known.price : withoutCommas(form.price),
    carxing_seats_num: form.seats_num,
    carxing_displacement: form.displacement,
    is_advance: form.isPadFunded ? 1 : 0,
    advance_type: advanceTypes[form.dzCurrent === 0 ? 0 : 1],
    is_loan: form.isLoans ? 1 : 0,
    loan_approved_quota: withoutCommas(form.loan_approved_quota),
    is_manufacturer_finance: form.isLoans && form.isManufacturersJr ? 1 : 0,
    invoice_price: withoutCommas(form.invoice_price),
  }
}

/** Amounts come back with trailing zeros, and missing ids as 0. */
const plain = (value: unknown) => (Number.isNaN(Number(value)) ? value : Number(value))

const dayOf = (seconds: number) => new Date(seconds * 1000).toDateString()

/**
 * Whether an order contains everything that the form would send. Its date is compared by day, as the time changes when
 * a form is restored after a restart.
 */
export function isFrom(form: ReceiveOrderForm, order: ReceiveOrder) {
  const { receive_time, ...body } = orderBody(form)
  const stored: Record<string, unknown> = order
  return (
    dayOf(order.receive_time) === dayOf(receive_time) &&
    Object.entries(body).every(([field, value]) => plain(stored[field]) === plain(value))
  )
}

/** Changes require an amount. */
export function changedBody(orderID: number, form: ReceiveOrderForm) {
  const body = orderBody(form)
  return { orderID, ...body, loan_approved_quota: numberOf(body.loan_approved_quota) ? body.loan_approved_quota : 0 }
}

const without = (amount: string) => numberOf(amount) === 0

/** Required for new and changed orders. */
const moneyNeeds = {
  loan_approved_quota: (form: ReceiveOrderForm) =>
    form.isLoans && without(form.loan_approved_quota) && '请输入贷款额度',
  loanObligations: (form: ReceiveOrderForm) =>
    form.isLoans && form.loanObligations.length === 0 && '请提供贷款批复凭证',
  invoice_price: (form: ReceiveOrderForm) => without(form.invoice_price) && '请输入要求发票价',
  purchaseContract: '请提供原合同图片',
  platformDeposit: '请提供已付总部定金凭证',
}

const colourNeed = (field: 'carxing_appearance' | 'carxing_interior', typed: string, chosen: string) => {
  return (form: ReceiveOrderForm) => !form[field] && (form.is_custom_car_model ? typed : chosen)
}

/** Required fields by step, and for changes, in the order of the checks. */
export const orderNeeds = {
  car: {
    customer_name: ['请输入客户名称', (name: string) => name.length <= 20, '客户名称长度最大为20个字'],
    idcard_front: '请选择身份证正面照片',
    idcard_reverse: '请选择身份证反面照片',
    chexingInfo: (form: ReceiveOrderForm) =>
      !(form.is_custom_car_model ? form.inputModelInfo?.model_name : modelName(form)) && '请选择车型',
    carxing_appearance: colourNeed('carxing_appearance', '请输入外观', '请选择外饰'),
    carxing_interior: colourNeed('carxing_interior', '请输入内饰', '请选择内饰'),
  },
  money: moneyNeeds,
  change: {
    idcard_front: '请上传正面照片',
    idcard_reverse: '请上传反面照片',
    customer_name: '请输入客户名称',
    ...moneyNeeds,
  },
} as const

const attached = ({ attachment }: ReceiveOrder, kind: AttachmentKind) =>
  attachment.flatMap(({ type, file_path }) => (type === kind && file_path ? file_path : []))

export const picturesOf = (order: ReceiveOrder) => ({
  idcard_front: attached(order, 'idCardFront')[0] ?? '',
  idcard_reverse: attached(order, 'idCardReverse')[0] ?? '',
  loanObligations: attached(order, 'loanObligations'),
  purchaseContract: attached(order, 'purchaseContract'),
  platformDeposit: attached(order, 'platformDeposit'),
})

declare module '@/runtime/bus' {
  interface BusEvents {
    /** An order to headquarters was created or changed. */
    refreshCollectSingle: undefined
  }
}
