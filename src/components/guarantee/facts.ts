import type { Fact, Facts } from '@/model/facts'
import { tickets, visits, labelOf, type Side } from '@/model/guarantee'
import { buyerOf, carNameOf, sellerOf, type GuaranteeOrder } from '@/model/guaranteeOrder'
import { formatMoney } from '@/utils/filters'
import { chosenDay } from '@/utils/times'

interface Section {
  title: string
  note: string
  facts: Facts
  /** Phone number for the section's call button. */
  phone?: string
}

function storesOf(order: GuaranteeOrder, side: Side): [buyer: Section, seller: Section] {
  const isBuyer = side === 'buyer'
  const { com_name, buy_phone, seller_name, seller_phone } = order
  const buyer = isBuyer ? buyerOf(order) : { name: com_name, phone: buy_phone }
  const seller = isBuyer ? sellerOf(order) : { name: seller_name, phone: seller_phone }
  return [
    {
      title: '买家信息',
      note: '（请确认我方交易）',
      phone: buyer.phone,
      facts: [
        ['买方公司', order.shop_name],
        ['联系人', buyer.name],
        ['联系电话', buyer.phone],
        isBuyer && !!order.remark && ['备注', order.remark],
      ],
    },
    {
      title: '卖家信息',
      note: '（请确认以下卖车交易）',
      phone: isBuyer ? seller.phone : undefined,
      facts: [
        ['卖方公司', order.seller_shop_name],
        ['联系人', seller.name],
        ['联系电话', seller.phone],
        isBuyer && !!order.seller_remark && ['备注', order.seller_remark],
      ],
    },
  ]
}

/** Both stores, the other one first. */
export const sectionsOf = (order: GuaranteeOrder, side: Side) =>
  side === 'buyer' ? storesOf(order, side).reverse() : storesOf(order, side)

export const carFacts = (order: GuaranteeOrder): Fact[] => [
  ['车型', carNameOf(order), 'wide'],
  ['指导价', `${formatMoney(order.price)}万`],
  ['外观', order.outside_color || '不限'],
  ['内饰', order.inside_color || '不限'],
  ['规格', order.guige || '无'],
  ['销售区域', order.big_area_text],
  ['店票要求', labelOf(tickets, order.ticket_type)],
]

/** `to_store` is a code or its text. Code "0" means that the customer comes to the store. */
const comesToStore = ({ to_store }: GuaranteeOrder) => labelOf(visits, to_store || '0')

export function termFacts(order: GuaranteeOrder, side: Side): Facts {
  const { appoint_submittime: day, pay_money, remark: buyerRemark, seller_remark } = order
  const date: Fact = ['确定交车时间', chosenDay(day)]
  const price = `${formatMoney(order.purchase_price)}万元`
  if (side === 'seller')
    return [
      date,
      ['客户是否到店', comesToStore(order)],
      ['销售价', price],
      ['数量', order.buy_number],
      ['定金', `${pay_money}元`],
      ['买家备注', buyerRemark],
    ]
  return [
    !!day && date,
    ['客户是否到店', comesToStore(order) === '客人到店' ? '到店' : '不到店'],
    ['销售单价', price],
    ['数量', order.buy_number],
    ['定金单价', `${order.deposit}元`],
    ['总定金', `${pay_money}元`],
    ['卖家备注', seller_remark || '无'],
  ]
}
