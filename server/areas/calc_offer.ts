import { fail, ok, paged, type Area } from '../calls'
import type { Fields } from '../fields'
import { phoneOf } from '../people'
import { DAY } from '../sample'
import { defineState } from '../state'
import { modelAt, modelOf } from './car/models'
import { displacementOf, seatsOf } from './car/parameters'
import { registerTransferable } from './subAccount/transfers'

interface Offer {
  id: number
  account_id: number
  update_time: number
  /** Request body. */
  sent: Record<string, unknown>
}

/** Id of the newest sample quote. The others count down from it. */
export const NEWEST_QUOTE = 900

/** Every third quote includes a loan. */
function sampleQuote(index: number): Record<string, unknown> {
  const { id, price } = modelAt(index)
  const tax = Math.round((price / 1.13) * 10) / 100
  const damage = Math.round(price * 0.0164)
  const [costs, insurance] = [tax + 950 + 420 + 500, 1850 + damage]
  const total = price + 1200 + costs + insurance
  const car_profit = Math.round(price / 10000) * 100
  const common = {
    carxing_id: id,
    nake_price: price,
    freight: 1200,
    car_profit,
    suggestedOffer: total + car_profit + insurance * 0.2,
    needToSpend: {
      needToSpend: costs.toFixed(2),
      purchase_tax: tax,
      compulsory_insurance: 950,
      vehicle_tax: 420,
      licensing_fee: 500,
      luxury_car_tax: 0,
    },
    commercialInsurance: {
      commercialInsurance: insurance.toFixed(2),
      liability_insurance: 1850,
      damage_insurance: damage,
      scratchValue: '0',
      holiday_doubling_insurance: 0,
      personnelValue: '0',
      passengersValue: '0',
    },
  }
  if (index % 3 !== 1) return { ...common, type: 1, costTotalPrice: total, potentialProfit: insurance * 0.2 }
  const [down, years] = [Math.round(price * 0.3), 3]
  const loan = price - down
  return {
    ...common,
    type: 2,
    potentialProfit: insurance * 0.2 + loan * 0.00005,
    downPaymentTotal: down + costs + insurance + 1200,
    totalLoanFormat: loan.toFixed(2),
    bankInterest: (loan * 0.045 * years).toFixed(2),
    downPayment: down.toFixed(2),
    periods: 12 * years,
    month_interest_rate: '3.750',
    finance_rebate: 0.00005,
    monthlyAmount: ((loan * (1 + 0.00375 * 12 * years)) / (12 * years)).toFixed(2),
  }
}

/** Quotes that were saved from the calculator, newest first. */
const offersOf = defineState((world): Offer[] =>
  Array.from({ length: 26 }, (_, index) => ({
    id: NEWEST_QUOTE - index,
    account_id: world.requireAccount(phoneOf.boss).id,
    update_time: world.now() - index * DAY,
    sent: sampleQuote(index),
  })),
)

export const calls: Area = (app, world) => {
  const offers = offersOf(world)
  registerTransferable(world, { rows: () => offers, owner: 'account_id' })

  const row = ({ id, update_time, sent }: Offer) => {
    const model = modelOf(Number(sent.carxing_id))
    const needToSpend = { ...(sent.needToSpend as object) }
    if (model) Object.assign(needToSpend, { seats_num: seatsOf(model), displacement: displacementOf(model) })
    return {
      ...sent,
      id,
      update_time,
      needToSpend,
      ...(model && { carxing: { id: model.id, fullname: model.fullname, price: model.price } }),
    }
  }
  const ownOffer = (account: number, query: Fields) =>
    offers.find(({ id, account_id }) => id === query.number('id') && account_id === account)

  app.get('calc_offer', ({ account, query }) => {
    const type = query.number('type')
    const found = offers.filter((offer) => offer.account_id === account.id && (!type || offer.sent.type === type))
    const { data, total } = paged(query.number('sort') === 2 ? [...found].reverse() : found, query)
    return ok({ data: data.map(row), total })
  })

  app.post('calc_offer', ({ account, body }) => {
    if (body.number('nake_price') <= 0) return fail('请输入裸车价')
    offers.unshift({ id: world.newId(), account_id: account.id, update_time: world.now(), sent: body.all })
    return ok(null, '保存成功')
  })

  app.get('calc_offer/detail', ({ account, query }) => {
    const offer = ownOffer(account.id, query)
    return offer ? ok(row(offer)) : fail('报价不存在')
  })

  app.delete('calc_offer', ({ account, query }) => {
    const offer = ownOffer(account.id, query)
    if (!offer) return fail('报价不存在')
    offers.splice(offers.indexOf(offer), 1)
    return ok(null, '删除成功')
  })
}
