import { isRecord } from '@/utils/record'
import type { Choice } from './choices'
import type { Amount } from './money'
import { recordLike } from './rows'

/** The platform's cost calculation for a car: amounts in yuan, rates as fractions. */
const blankCalculation = {
  car_info: {
    id: 0,
    fullname: '',
    seats_num: '',
    displacement: '',
    /** Guide price. */
    price: 0,
    nake_price: 0,
    pinpai_id: 0,
    chexi_id: 0,
  },
  price_info: {
    purchase_tax: 0 as Amount,
    compulsory_insurance: 0 as Amount,
    vehicle_tax: 0 as Amount,
    licensing_fee: 0 as Amount,
    luxury_car_tax: 0 as Amount,
    liability_insurance: 0 as Amount,
    damage_insurance: 0 as Amount,
    holiday_doubling_insurance: 0 as Amount,
    freight: 0 as Amount,
    /** The dealer's profit on the car itself. */
    car_profit: 0,
    /** Rebate rates for insurance and loan. */
    insurance_rebate: 0,
    finance_rebate: 0,
    /** Region that the price applies to. */
    big_area: '',
  },
}

/** Annual interest rate by term. */
interface Term extends Choice<string> {
  rate: number
}

const pricedChoices = (list: unknown): Choice<number>[] =>
  Object.entries(isRecord(list) ? list : {}).map(([name, value]) => ({ name, value: Number(value) }))

const termsOf = (list: unknown): Term[] =>
  pricedChoices(list)
    .sort((a, b) => Number(a.name) - Number(b.name))
    .map(({ name, value }) => ({ name: `${12 * Number(name)}期`, value: name, rate: value }))

export type Calculation = ReturnType<typeof calculationOf>

export function calculationOf(sent: unknown) {
  const { car_info, price_info } = recordLike(blankCalculation, sent)
  const lists: Record<string, unknown> = { ...price_info }
  return {
    car_info,
    price_info,
    dutyArr: pricedChoices(lists.insurance_amount_list),
    scratchArr: pricedChoices(lists.scratch_insurance),
    personnelArr: pricedChoices(lists.onboard_personnel_insurance),
    passengersArr: pricedChoices(lists.onboard_passengers_insurance),
    annualRate: termsOf(lists.annual_rate),
  }
}

const blankOffer = {
  id: 0,
  subAccount: { name: '' },
  shop: { name: '' },
  resourceLocation: [{ big_area_id: 0, big_area_name: '', province: { shortname: '' } }],
  freight: 0,
  purchase_price: 0,
}

/** An offer to start a quote from, with its locations grouped by region. */
export function platformOfferOf(sent: unknown) {
  const offer = recordLike(blankOffer, sent)
  const names = [...new Set(offer.resourceLocation.map(({ big_area_name }) => big_area_name))]
  const area_data = names.map((name) => ({
    big_area_name: name,
    data: offer.resourceLocation.filter(({ big_area_name }) => big_area_name === name),
  }))
  return { ...offer, seller: offer.subAccount.name || offer.shop.name, area_data }
}

export type PlatformOffer = ReturnType<typeof platformOfferOf>

/** Strings by key: explanations of figures, or the stored amounts of a group. */
export const textsOf = (sent: unknown): Record<string, string> =>
  Object.fromEntries(Object.entries(isRecord(sent) ? sent : {}).map(([key, text]) => [key, String(text ?? '')]))

export const FULL_PAYMENT = 1

/** A saved quote, with the figures computed at that time. */
const blankQuote = {
  id: 0,
  /** 1 paid in full, 2 with a loan. */
  type: 0,
  carxing_id: 0,
  nake_price: 0,
  freight: '',
  suggestedOffer: 0,
  costTotalPrice: 0,
  car_profit: '',
  potentialProfit: 0,
  downPaymentTotal: 0,
  totalLoanFormat: 0,
  bankInterest: 0,
  downPayment: 0,
  periods: '',
  month_interest_rate: '',
  finance_rebate: '',
  monthlyAmount: 0,
  update_time: 0,
}

const blankQuotedCar = { id: 0, fullname: '', price: 0 }

export type Quote = ReturnType<typeof quoteOf>

export function quoteOf(sent: unknown) {
  const given = isRecord(sent) ? sent : {}
  const group = (key: string) => (isRecord(given[key]) ? textsOf(given[key]) : undefined)
  return {
    ...recordLike(blankQuote, given),
    carxing: isRecord(given.carxing) ? recordLike(blankQuotedCar, given.carxing) : undefined,
    needToSpend: group('needToSpend'),
    commercialInsurance: group('commercialInsurance'),
  }
}

declare module '@/runtime/bus' {
  interface BusEvents {
    refreshQuotes: undefined
  }
}
