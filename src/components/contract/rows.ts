import type { Contract } from '@/model/contract'
import type { ContractKind } from '@/model/contractForm'
import type { BusinessType } from '@/model/customerIntention'
import type { Amount } from '@/model/money'
import type { UserOrder } from '@/model/order'
import { receivable } from '@/model/orderSums'
import { INSTALMENTS, plans, type Sale } from '@/model/sale'
import { JpartitionPhone } from '@/utils/Jtools/texts'
import { priceFormat } from '@/utils/system/price'
import { chosenDay, dayText } from '@/utils/times'
import { planGroup, remarkGroup, usedCarRows, type SaleGroup, type SaleRow } from '../order-form/rows'

const shown = (label: string, text: string | number, unit?: string): SaleRow => ({ as: 'fact', label, text, unit })
const money = (label: string, amount: Amount) => shown(label, priceFormat(amount), '元')
/** For amounts that are added up with those in the fields above. */
const sum = (label: string, amount: Amount): SaleRow => ({
  as: 'sum',
  label,
  unit: '元',
  text: `${priceFormat(amount)}`,
})
const price = (
  label: string,
  field: 'order_price' | 'old_discount_price' | 'total_amount',
  hint = `请输入${label}`,
): SaleRow => ({ as: 'amount', label, unit: '元', field, hint })

const number = (no: string) => `合同编号：${no}`

/** Labelled 应付款 if the store owes the amount, which is then shown without a sign. */
const owed = (amount: number, name = amount < 0 ? '应付款' : '应收款'): SaleRow => ({
  as: 'sum',
  label: name,
  unit: '元',
  text: `￥${priceFormat(name === '应付款' ? -amount : amount)}`,
  isResult: true,
})

const coupons = ({ usedCoupon }: UserOrder): SaleGroup[] =>
  usedCoupon.length === 0
    ? []
    : [
        {
          title: '优惠信息',
          rows: usedCoupon.map(({ couponInfo: { amount, coupon } }) => ({
            as: 'sum',
            label: coupon.title,
            text: `-￥${amount}`,
          })),
        },
      ]

const car = ({ carxing_name, carxing_appearance, carxing_interior }: UserOrder | Contract, num: number): SaleRow[] => [
  shown('产品', carxing_name),
  shown('外观', carxing_appearance),
  shown('内饰', carxing_interior),
  shown('数量', num, '台'),
]

const oldCar = (of: UserOrder | Contract): SaleRow[] => [
  shown('旧车型', of.old_carxing_name),
  shown('外观', of.old_carxing_appearance),
  shown('内饰', of.old_carxing_interior),
]

// The forms.

const signing = (hint = '请选择签约时间'): SaleRow => ({ as: 'day', label: '签约时间', field: 'sign_time', hint })
const buyer: SaleRow = { as: 'line', label: '购买方', field: 'username' }
/** Without 未知: in a contract, the payment plan must be decided. */
const decided = plans.slice(0, 2)

const usualCars = (order: UserOrder, more: SaleRow[] = []): SaleGroup[] => [
  { title: '产品信息', rows: [...car(order, order.car_num), ...more] },
]

const formCars: Record<BusinessType, (order: UserOrder) => SaleGroup[]> = {
  new_car: (order) => usualCars(order),
  buy_used_car: (order) => usualCars(order, usedCarRows('')),
  displace: (order) => [
    {
      title: '旧车信息',
      rows: [...oldCar(order), ...usedCarRows('old_carxing_'), price('旧车折价', 'old_discount_price')],
    },
    {
      title: '新车信息',
      rows: [
        shown('新车型', order.carxing_name),
        money('指导价', order.carxing.price),
        shown('数量', order.car_num, '台'),
        shown('外观', order.carxing_appearance),
        shown('内饰', order.carxing_interior),
        price('新车价格', 'order_price'),
        sum('新车定金', order.deposit),
      ],
    },
  ],
}

/** `due` is the amount that the customer still has to pay. */
export function formGroups(kind: ContractKind, order: UserOrder, sale: Sale, no: string, due: number): SaleGroup[] {
  if (kind === 'general') return generalGroups(order, no, due)
  return [
    { title: number(no), rows: [signing(), buyer, { as: 'phone', label: '手机', field: 'phone' }] },
    ...formCars[kind](order),
    planGroup(sale, decided),
    ...coupons(order),
    {
      title: '支付信息',
      rows:
        kind === 'displace'
          ? [owed(due)]
          : [price('合同金额', 'total_amount', '请输入'), sum('定金金额', order.deposit), owed(due, '应收款')],
    },
    remarkGroup(),
  ]
}

function generalGroups(order: UserOrder, no: string, due: number): SaleGroup[] {
  const phone = order.user_id ? JpartitionPhone(order.user.phone) : '暂无'
  return [
    { title: number(no), rows: [signing('选择日期'), buyer, shown('手机', phone)] },
    {
      title: '产品信息',
      rows: [
        shown('产品', order.carxing.fullname),
        shown('外观', order.car_color_name),
        shown('内饰', order.car_interior_color_name),
        shown('数量', order.car_num, '台'),
        sum('定金金额', order.deposit),
        price('合同金额', 'total_amount', '填写合同金额'),
      ],
    },
    ...coupons(order),
    ...(order.usedCoupon.length > 0 ? [{ title: '支付信息', rows: [owed(due, '应收总额')] }] : []),
    remarkGroup('请输入补充信息'),
  ]
}

// The pages that show a contract.

const usedCar = (time: number, mileage: number, city: string, frame: string): SaleRow[] => [
  shown('上牌时间', chosenDay(time)),
  shown('行驶里程', `${mileage}万公里`),
  shown('上牌城市', city),
  shown('车架号', frame),
]

const detailCars: Record<BusinessType, (order: UserOrder, contract: Contract) => SaleGroup[]> = {
  new_car: ({ car_num }, contract) => [{ title: '产品信息', rows: car(contract, car_num) }],
  buy_used_car: ({ car_num }, contract) => [
    {
      title: '产品信息',
      rows: [
        ...car(contract, car_num),
        ...usedCar(contract.license_time, contract.mileage, contract.license_city, contract.car_frame_number),
      ],
    },
  ],
  displace: (order, contract) => [
    {
      title: '旧车信息',
      rows: [
        ...oldCar(contract),
        ...usedCar(
          contract.old_carxing_license_time,
          contract.old_carxing_mileage,
          contract.old_carxing_license_city,
          contract.car_frame_number,
        ),
        money('旧车折价', order.old_discount_price),
      ],
    },
    {
      title: '新车信息',
      rows: [
        shown('新车型', contract.carxing_name),
        money('指导价', order.carxing.price),
        shown('数量', contract.car_num, '台'),
        shown('外观', contract.carxing_appearance),
        shown('内饰', contract.carxing_interior),
        money('新车价', order.order_price),
        money('新车定金', contract.deposit),
      ],
    },
  ],
}

function agreedPlan({ hire_purchase, down_payment, number_of_periods, monthly_payment }: Contract): SaleGroup {
  const method: SaleRow = shown('方式', hire_purchase === 0 ? '全款' : '分期')
  const instalments = [
    money('首付', down_payment),
    shown('期数', number_of_periods, '月'),
    money('月供', monthly_payment),
  ]
  return { title: '购车方案', rows: [method, ...(hire_purchase === INSTALMENTS ? instalments : [])] }
}

export function detailGroups(type: BusinessType, order: UserOrder, contract: Contract): SaleGroup[] {
  const { out_trade_no, sign_time, username, phone, total_amount, deposit, remark } = contract
  const result = owed(receivable(order, total_amount))
  return [
    {
      title: number(out_trade_no),
      rows: [shown('签约时间', dayText(sign_time)), shown('购买方', username), shown('手机', phone)],
    },
    ...detailCars[type](order, contract),
    agreedPlan(contract),
    ...coupons(order),
    {
      title: '支付信息',
      rows: type === 'displace' ? [result] : [sum('合同金额', total_amount), sum('定金金额', deposit), result],
    },
    { rows: [{ as: 'note', label: '备 注', text: remark || '--' }] },
  ]
}
