import { type Amount, fixed, minus, numberOf, plus, times } from '@/model/money'
import { calculationOf } from '@/model/quote'

/** Total cost of a car, the price to ask for it, and its loan. Amounts in yuan. */
export const blankState = () => ({
  /** 0 paid in full, 1 with a loan. */
  current: 0,
  /** Unit of the figures at the top: 0 元, 1 万. */
  unitCurrent: 0,
  dataForm: calculationOf({}),
  needToSpend: '0',
  commercialInsurance: '0',
  costTotalPrice: 0,
  suggestedOffer: 0,
  radio1: true,
  radio2: true,
  radio3: false,
  radio4: false,
  radio5: false,
  radio6: false,
  scratchValue: '0',
  personnelValue: '0',
  passengersValue: '0',
  /** Includes all costs, in the unit at the top. `downPayment` excludes them and is in yuan. */
  downPaymentTotal: '',
  downPayment: '',
  totalLoanFormat: '',
  bankInterest: '0',
  monthlyAmount: '0',
  potentialProfit: 0,
  dkLirun: 0,
  /** Years. */
  annualRateDefault: '3',
  /** Percent. */
  year_interest_rate: '0',
  /** Per mille. */
  month_interest_rate: '0',
})

export type State = ReturnType<typeof blankState>

export const TOO_MUCH_PAID = '包牌首付不能超出裸车价'
export const TOO_MUCH_LENT = '贷款总额不能超出裸车价'

export const requiredCosts = [
  'purchase_tax',
  'compulsory_insurance',
  'vehicle_tax',
  'licensing_fee',
  'luxury_car_tax',
] as const

export type Insurance = `radio${1 | 2 | 3 | 4 | 5 | 6}`

/** Premiums by checkbox. */
export const premiums: Record<Insurance, (state: State) => Amount> = {
  radio1: ({ dataForm }) => dataForm.price_info.liability_insurance,
  radio2: ({ dataForm }) => dataForm.price_info.damage_insurance,
  radio3: ({ scratchValue }) => scratchValue,
  radio4: ({ dataForm }) => dataForm.price_info.holiday_doubling_insurance,
  radio5: ({ personnelValue }) => personnelValue,
  radio6: ({ passengersValue }) => passengersValue,
}
const insurances = Object.keys(premiums) as Insurance[]
const tickedPremium = (state: State, item: Insurance): Amount => (state[item] ? premiums[item](state) : 0)

/** Toggles an insurance. Returns an error message if it requires another one. */
export function toggleInsurance(state: State, item: Insurance): string | undefined {
  const on = !state[item]
  if (on && item === 'radio4' && !state.radio1) return '须在投保第三方责任险后才可投保三者节假日翻倍险'
  if (on && item === 'radio6' && !state.radio5) return '须在投保司机责任险后才可投保乘客责任险'
  state[item] = on
  if (!on && item === 'radio1') state.radio4 = false
  if (!on && item === 'radio5') state.radio6 = false
}

export const barePrice = ({ dataForm }: State) => numberOf(dataForm.car_info.nake_price)

/** Updates costs and prices. Without a car price, this only happens for a new response, which has its own costs. */
export function priceCar(state: State, isFresh = false) {
  const { price_info } = state.dataForm
  if (!isFresh && !barePrice(state)) return
  const costs = plus(...requiredCosts.map((item) => price_info[item]))
  const insurance = plus(...insurances.map((item) => tickedPremium(state, item)))
  state.needToSpend = fixed(costs)
  state.commercialInsurance = fixed(insurance)
  state.costTotalPrice = plus(barePrice(state), price_info.freight, costs, insurance)
  state.suggestedOffer = plus(
    state.costTotalPrice,
    price_info.car_profit,
    times(insurance, price_info.insurance_rebate),
  )
}

const insuranceProfit = ({ commercialInsurance, dataForm }: State) =>
  times(commercialInsurance, dataForm.price_info.insurance_rebate)
export const fullProfit = (state: State) =>
  Math.max(0, plus(insuranceProfit(state), state.dataForm.price_info.car_profit))

/** Costs in addition to the car, which are always paid up front. */
const extras = ({ needToSpend, commercialInsurance, dataForm }: State) =>
  plus(needToSpend, commercialInsurance, dataForm.price_info.freight)

export const inYuan = ({ unitCurrent, downPaymentTotal }: State) => times(downPaymentTotal, unitCurrent ? 10000 : 1)

/** Avoids floating-point errors: 3537.175 would end up just below the half cent. */
const divide = (amount: number, parts: number) => numberOf(fixed(amount / parts, 8))

/** Updates interest, instalments and profit of the current loan. */
function updateInstalments(state: State) {
  const years = numberOf(state.annualRateDefault)
  const months = times(years, 12)
  const loan = minus(barePrice(state), state.downPayment)
  const { car_profit, finance_rebate } = state.dataForm.price_info
  state.bankInterest = fixed(times(times(loan, state.year_interest_rate), times(years, 0.01)))
  const withInterest = plus(1, times(times(state.month_interest_rate, 0.001), months))
  state.monthlyAmount = fixed(divide(times(state.totalLoanFormat, withInterest), months))
  state.potentialProfit = plus(insuranceProfit(state), times(state.totalLoanFormat, finance_rebate))
  state.dkLirun = plus(car_profit, state.potentialProfit)
}

/** Updates the loan from the down payment. */
function deriveLoan(state: State) {
  state.totalLoanFormat = fixed(minus(barePrice(state), state.downPayment))
  updateInstalments(state)
}

/** Updates the loan if there is a down payment. */
export function updateLoan(state: State) {
  if (state.downPaymentTotal && state.downPayment) deriveLoan(state)
}

/** Updates the loan from the total down payment. */
export function updateFromTotal(state: State) {
  state.downPayment = fixed(minus(inYuan(state), extras(state)))
  deriveLoan(state)
}

/** Updates the down payment from the loan, which stays as typed. */
export function updateDownPayment(state: State) {
  state.downPayment = fixed(minus(barePrice(state), state.totalLoanFormat))
  const total = plus(state.downPayment, extras(state))
  state.downPaymentTotal = fixed(state.unitCurrent ? times(total, 0.0001) : total)
  updateInstalments(state)
}

/** In yuan, for amounts shown in 万. */
const MAX_ROUNDING_ERROR = 50

/**
 * Returns an error message if the amounts don't match. A rejected amount stays in its field, while the others belong
 * to the previous one.
 */
export function loanError(state: State): string | undefined {
  const price = barePrice(state)
  // The car has become cheaper than its down payment.
  if (numberOf(state.totalLoanFormat) < 0) return TOO_MUCH_PAID
  const downPaymentGap = minus(inYuan(state), plus(state.downPayment, extras(state)))
  const loanGap = minus(state.totalLoanFormat, minus(price, state.downPayment))
  if (Math.abs(downPaymentGap) <= MAX_ROUNDING_ERROR && Math.abs(loanGap) < 1) return
  return numberOf(state.totalLoanFormat) > price ? TOO_MUCH_LENT : TOO_MUCH_PAID
}

export function changeUnit(state: State, unit: number) {
  if (unit === state.unitCurrent) return
  state.unitCurrent = unit
  if (numberOf(state.downPaymentTotal) > 0)
    state.downPaymentTotal = fixed(times(state.downPaymentTotal, unit ? 0.0001 : 10000))
}

export const monthlyRate = (yearly: Amount) => fixed(divide(times(yearly, 10), 12), 3)
export const yearlyRate = (monthly: Amount) => fixed(times(monthly, 1.2), 3)

/** Applies the platform's rate for the selected term. */
export function applyPlatformRate(state: State) {
  const term = state.dataForm.annualRate[Number(state.annualRateDefault) - 1]
  if (!term) return
  state.year_interest_rate = fixed(times(term.rate, 100), 3)
  state.month_interest_rate = monthlyRate(times(term.rate, 100))
}

/** Request body for saving. Ticks aren't saved, so insurances without one have an amount of 0. */
export function quoteFrom(state: State) {
  const { car_info, price_info } = state.dataForm
  const { nake_price, id } = car_info
  const { freight, car_profit, finance_rebate } = price_info
  const common = {
    nake_price,
    freight,
    suggestedOffer: state.suggestedOffer,
    car_profit,
    needToSpend: {
      needToSpend: state.needToSpend,
      ...Object.fromEntries(requiredCosts.map((item) => [item, price_info[item]])),
    },
    commercialInsurance: {
      commercialInsurance: state.commercialInsurance,
      liability_insurance: tickedPremium(state, 'radio1'),
      damage_insurance: tickedPremium(state, 'radio2'),
      scratchValue: tickedPremium(state, 'radio3'),
      holiday_doubling_insurance: tickedPremium(state, 'radio4'),
      personnelValue: tickedPremium(state, 'radio5'),
      passengersValue: tickedPremium(state, 'radio6'),
    },
  }
  if (state.current === 0)
    return {
      type: 1,
      carxing_id: id || '',
      ...common,
      costTotalPrice: state.costTotalPrice,
      potentialProfit: insuranceProfit(state),
    }
  return {
    type: 2,
    carxing_id: id,
    ...common,
    potentialProfit: state.potentialProfit,
    downPaymentTotal: numberOf(fixed(inYuan(state))),
    totalLoanFormat: state.totalLoanFormat,
    bankInterest: state.bankInterest,
    downPayment: state.downPayment,
    periods: 12 * Number(state.annualRateDefault),
    month_interest_rate: state.month_interest_rate,
    finance_rebate,
    monthlyAmount: state.monthlyAmount,
  }
}
