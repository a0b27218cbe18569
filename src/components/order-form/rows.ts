import type { Choice } from '@/model/choices'
import type { BusinessType } from '@/model/customerIntention'
import type { Fact } from '@/model/facts'
import { INSTALMENTS, type Sale } from '@/model/sale'
import type { PageLink } from '@/utils/url'

type FieldOf<Value> = { [Field in keyof Sale]: Sale[Field] extends Value ? Field : never }[keyof Sale]

/** A row of an order or a contract, in a form or on a page that shows it. */
export type SaleRow = {
  label: string
  /** Small, in brackets after the label. */
  unit?: string
} & (
  | { as: 'fact'; text: string | number }
  | { as: 'sum'; text: string; /** The final amount. */ isResult?: boolean }
  | { as: 'note'; text: string }
  | { as: 'line'; field: FieldOf<string>; hint?: string; /** Lets users choose a customer. */ customers?: string }
  | { as: 'phone'; field: 'phone' }
  | { as: 'amount'; field: FieldOf<string>; hint?: string; after?: string }
  | ({ as: 'page'; field: keyof Sale; text: string; missingMessage?: string | false } & PageLink)
  | { as: 'day'; field: 'license_time' | 'old_carxing_license_time' | 'sign_time'; hint: string }
  | { as: 'city'; field: 'license_city' | 'old_carxing_license_city' }
  | { as: 'plan'; plans: readonly Choice<number>[] }
  | { as: 'months'; field: 'number_of_periods' }
  | { as: 'remark'; hint: string }
)

/** Returns the run of facts that starts at `index`, to show them together. Empty for the other facts of a run. */
export function factsAt(rows: readonly SaleRow[], index: number): Fact[] {
  if (rows[index - 1]?.as === 'fact') return []
  const facts: Fact[] = []
  for (const row of rows.slice(index)) {
    if (row.as !== 'fact') break
    const name = row.unit ? `${row.label}(${row.unit})` : row.label
    facts.push(widthOf(`${row.text}`) > HALF_A_LINE ? [name, row.text, 'wide'] : [name, row.text])
  }
  return facts
}

/** In Latin characters. A Chinese one is as wide as two. */
const HALF_A_LINE = 10
const widthOf = (text: string) => [...text].reduce((sum, sign) => sum + (sign > '\u2e80' ? 2 : 1), 0)

export interface SaleGroup {
  title?: string
  rows: SaleRow[]
}

/** The payment plan. Instalments have more rows. */
export const planGroup = (sale: Sale, plans: readonly Choice<number>[]): SaleGroup => ({
  title: '购车方案',
  rows: [
    { as: 'plan', label: '方式', plans },
    ...(sale.hire_purchase === INSTALMENTS
      ? ([
          { as: 'amount', label: '首付', unit: '元', field: 'down_payment', hint: '请输入首付' },
          { as: 'months', label: '期数', unit: '月', field: 'number_of_periods' },
          { as: 'amount', label: '月供', unit: '元', field: 'monthly_payment', hint: '请输入月供' },
        ] as const)
      : []),
  ],
})

export const remarkGroup = (hint = '请填写补充信息'): SaleGroup => ({ rows: [{ as: 'remark', label: '备 注', hint }] })

/** Rows for a used car. With `old_carxing_`, for the old car of a trade-in. */
export const usedCarRows = (prefix: '' | 'old_carxing_'): SaleRow[] => [
  { as: 'day', label: '上牌时间', field: `${prefix}license_time`, hint: '请选择上牌时间' },
  { as: 'amount', label: '行驶里程', field: `${prefix}mileage`, hint: '请输入里程', after: '万公里' },
  { as: 'city', label: '上牌城市', field: `${prefix}license_city` },
  { as: 'line', label: '车架号', field: 'car_frame_number', hint: '请输入车架号' },
]

const brands = '/pages/common/pinpai/pinpai'
const exteriors = '/pages/common/select-car-exterior/select-car-exterior'
const interiors = '/pages/common/select-car-interiors-style/select-car-interiors-style'

const price = (label: string, field: FieldOf<string>): SaleRow => ({ as: 'amount', label, unit: '元', field })
const quantity: SaleRow = { as: 'fact', label: '数量', unit: '台', text: 1 }
const guidePrice = ({ carxing_price }: Sale): SaleRow => ({
  as: 'fact',
  label: '指导价',
  unit: '元',
  text: carxing_price || 0,
})

const car = (label: string, { carxing_name }: Sale): SaleRow => ({
  as: 'page',
  label,
  field: 'carxing_id',
  text: carxing_name,
  url: brands,
  data: { page: 'orderFormNew' },
})

/** The available colours depend on the model. */
function colours({ carxing_id, carxing_appearance, carxing_interior }: Sale): SaleRow[] {
  const link = { data: { carxing_id, source: 'can_input' }, missingMessage: !carxing_id && '请先选择车型' }
  return [
    { as: 'page', label: '外观', field: 'carxing_appearance', text: carxing_appearance, url: exteriors, ...link },
    { as: 'page', label: '内饰', field: 'carxing_interior', text: carxing_interior, url: interiors, ...link },
  ]
}

function oldCar(sale: Sale): SaleRow[] {
  const { old_carxing_id, old_carxing_name, old_carxing_appearance, old_carxing_interior } = sale
  const link = {
    data: { carxing_id: old_carxing_id, source: 'order_form_old_car' },
    missingMessage: !old_carxing_id && '请先选择旧车型',
  }
  const model = { text: old_carxing_name, url: brands, data: { page: 'orderFormOld' } } as const
  return [
    { as: 'page', label: '旧车型', field: 'old_carxing_id', ...model },
    {
      as: 'page',
      label: '外观',
      field: 'old_carxing_appearance',
      text: old_carxing_appearance,
      url: exteriors,
      ...link,
    },
    { as: 'page', label: '内饰', field: 'old_carxing_interior', text: old_carxing_interior, url: interiors, ...link },
  ]
}

interface OrderKind {
  title: string
  /** `from` tells the list of customers which form has opened it. The choice arrives as `event`. */
  customers: { from: string; event: 'emitOrderFormNew' | 'emitOrderFormUsed' | 'emitOrderFormDisplace' }
  cars: (sale: Sale) => SaleGroup[]
}

export const orderKinds: Record<BusinessType, OrderKind> = {
  new_car: {
    title: '新车订单',
    customers: { from: 'order_form_new', event: 'emitOrderFormNew' },
    cars: (sale) => [
      {
        title: '产品信息',
        rows: [
          car('产品', sale),
          guidePrice(sale),
          ...colours(sale),
          quantity,
          price('车辆报价', 'order_price'),
          price('定金', 'deposit'),
        ],
      },
    ],
  },
  buy_used_car: {
    title: '买二手车订单',
    customers: { from: 'order_form_used', event: 'emitOrderFormUsed' },
    cars: (sale) => [
      {
        title: '产品信息',
        rows: [
          car('产品', sale),
          { as: 'fact', label: '年款', text: sale.year || '—' },
          guidePrice(sale),
          ...colours(sale),
          ...usedCarRows(''),
        ],
      },
      { title: '价格信息', rows: [price('报价', 'order_price'), price('定金', 'deposit')] },
    ],
  },
  displace: {
    title: '以旧换新订单',
    customers: { from: 'order_form_displace', event: 'emitOrderFormDisplace' },
    cars: (sale) => [
      { title: '旧车信息', rows: [...oldCar(sale), ...usedCarRows('old_carxing_')] },
      { title: '新车信息', rows: [car('新车型', sale), guidePrice(sale), quantity, ...colours(sale)] },
      {
        title: '价格信息',
        rows: [price('新车价格', 'order_price'), price('旧车折价', 'old_discount_price'), price('新车定金', 'deposit')],
      },
    ],
  },
}
