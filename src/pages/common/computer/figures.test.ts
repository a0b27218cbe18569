import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { calculationOf } from '@/model/quote'
import { useFigures } from './calculator'
import { blankState, changeUnit, loanError, quoteFrom, toggleInsurance } from './figures'

const said = vi.hoisted(() => vi.fn())
vi.mock('@/utils/system', () => ({ showTips: said }))

const answer = (price: object, car: object = {}) =>
  calculationOf({
    car_info: { id: 7, fullname: '澄途 行川', nake_price: 200000, ...car },
    price_info: {
      purchase_tax: 12000,
      compulsory_insurance: 950,
      vehicle_tax: 420,
      licensing_fee: 500,
      luxury_car_tax: 2130,
      liability_insurance: 1500,
      damage_insurance: 2500,
      holiday_doubling_insurance: 95,
      freight: 2000,
      car_profit: 5000,
      insurance_rebate: 0.2,
      annual_rate: { 1: 0.04, 2: 0.0425, 3: 0.045, 5: 0.05 },
      ...price,
    },
  })

let run: (() => void) | undefined
const pause = (ms: number) => {
  expect(ms).toBe(1000)
  run?.()
}
function open() {
  const state = reactive(blankState())
  const figures = useFigures(state, (_ms, later) => {
    run = later
    return () => (run = undefined)
  })
  return { state, figures }
}
beforeEach(() => {
  run = undefined
  said.mockClear()
})

test('the total price includes all costs and the ticked insurances', () => {
  const { state, figures } = open()
  figures.load(answer({}), false)
  expect(state).toMatchObject({
    needToSpend: '16000.00',
    commercialInsurance: '4000.00',
    costTotalPrice: 222000,
    suggestedOffer: 227800,
    year_interest_rate: '4.500',
    month_interest_rate: '3.750',
  })
  expect(toggleInsurance(state, 'radio6')).toContain('须在投保司机责任险后')
  toggleInsurance(state, 'radio2')
  state.scratchValue = '400'
  figures.change()
  expect(state.commercialInsurance).toBe('1500.00')
  toggleInsurance(state, 'radio3')
  toggleInsurance(state, 'radio4')
  figures.change()
  expect(state.commercialInsurance).toBe('1995.00')
  toggleInsurance(state, 'radio1')
  expect(state.radio4).toBe(false)
  // Insurances without a tick don't count, neither in a new response nor in a saved quote.
  figures.load(answer({}), true)
  expect(quoteFrom(state).commercialInsurance).toEqual({
    commercialInsurance: '400.00',
    liability_insurance: 0,
    damage_insurance: 0,
    scratchValue: '400',
    holiday_doubling_insurance: 0,
    personnelValue: 0,
    passengersValue: 0,
  })
})

test('the down payment determines the loan, in either unit', () => {
  for (const [unit, typed] of [
    [0, '100000'],
    [1, '10'],
  ] as const) {
    const { state, figures } = open()
    state.current = 1
    figures.load(answer({}), false)
    changeUnit(state, unit)
    state.downPaymentTotal = typed
    figures.typeDownPayment()
    expect(state.downPayment).toBe('')
    pause(1000)
    expect(state).toMatchObject({
      downPayment: '78000.00',
      totalLoanFormat: '122000.00',
      bankInterest: '16470.00',
      monthlyAmount: '3846.39',
      potentialProfit: 800,
      dkLirun: 5800,
    })
    expect(quoteFrom(state)).toMatchObject({ type: 2, downPaymentTotal: 100000, periods: 36 })
  }
})

test('a loan typed just before its term is selected is kept', () => {
  const { state, figures } = open()
  state.current = 1
  figures.load(answer({}), false)
  state.downPaymentTotal = '100000'
  figures.typeDownPayment()
  pause(1000)
  state.totalLoanFormat = '101268'
  figures.typeLoan()
  state.annualRateDefault = '3'
  figures.updateLoan()
  // 3192.755, which floating-point numbers would round down.
  expect(state).toMatchObject({ totalLoanFormat: '101268.00', downPayment: '98732.00', monthlyAmount: '3192.76' })
})

test('other costs change the total down payment, not that for the car', () => {
  const { state, figures } = open()
  figures.load(answer({}), false)
  state.downPaymentTotal = '100000'
  figures.typeDownPayment()
  pause(1000)
  state.scratchValue = '400'
  toggleInsurance(state, 'radio3')
  figures.change()
  pause(1000)
  expect(state).toMatchObject({ downPayment: '78000.00', downPaymentTotal: '100400.00' })
})

test('a price loaded after the down payment was typed is due in full', () => {
  const { state, figures } = open()
  state.downPaymentTotal = '5000'
  figures.typeDownPayment()
  pause(1000)
  expect(said).toHaveBeenCalledWith('请输入裸车价')
  figures.load(answer({}), false)
  pause(1000)
  expect(state).toMatchObject({
    downPayment: '200000.00',
    totalLoanFormat: '',
    bankInterest: '0.00',
    monthlyAmount: '0.00',
    downPaymentTotal: '222000.00',
  })
})

test('a loan above the price is rejected, along with input typed just before', () => {
  const { state, figures } = open()
  state.current = 1
  figures.load(answer({}), false)
  for (const typed of ['20000', '200000', '2000000']) {
    state.totalLoanFormat = typed
    figures.typeLoan()
  }
  expect(said).toHaveBeenCalledWith('贷款总额不能超出裸车价')
  expect(run).toBeUndefined()
  expect(state.downPayment).toBe('')
})

test('a saved quote includes the last input, and its amounts match', () => {
  const { state, figures } = open()
  state.current = 1
  figures.load(answer({}), false)
  state.downPaymentTotal = '100000'
  figures.typeDownPayment()
  pause(1000)
  state.dataForm.price_info.freight = '2500'
  figures.typeCost()
  figures.settle()
  expect(quoteFrom(state)).toMatchObject({ freight: '2500', suggestedOffer: 228300, downPaymentTotal: 100500 })
  // The loan is typed while the freight is still pending.
  state.dataForm.price_info.freight = '3000'
  figures.typeCost()
  state.totalLoanFormat = '120000'
  figures.typeLoan()
  figures.settle()
  expect(quoteFrom(state)).toMatchObject({ suggestedOffer: 228800, downPayment: '80000.00', downPaymentTotal: 103000 })
  expect(loanError(state)).toBeUndefined()
})

test('an amount typed just before a change of unit keeps its value', () => {
  const { state, figures } = open()
  state.current = 1
  figures.load(answer({}), false)
  state.downPaymentTotal = '98544'
  figures.typeDownPayment()
  figures.changeUnit(1)
  expect(state).toMatchObject({ downPaymentTotal: '9.85', downPayment: '76544.00' })
})

test("a rejected amount can't be saved with the figures of an earlier one", () => {
  const { state, figures } = open()
  state.current = 1
  figures.load(answer({}), false)
  const type = (total: string) => {
    state.downPaymentTotal = total
    figures.typeDownPayment()
    figures.settle()
    return loanError(state)
  }
  expect(type('100000')).toBeUndefined()
  expect(type('300000')).toBe('包牌首付不能超出裸车价')
  // Less than the additional costs, so the loan exceeds the price of the car.
  expect(type('10000')).toBeUndefined()
  expect(type('123456')).toBeUndefined()
  for (const unit of [1, 0]) changeUnit(state, unit)
  expect(state.downPaymentTotal).toBe('123500.00')
  expect(loanError(state)).toBeUndefined()
  state.totalLoanFormat = '250000'
  figures.typeLoan()
  expect(loanError(state)).toBe('贷款总额不能超出裸车价')
})

test('a down payment above a reduced price is rejected', () => {
  const { state, figures } = open()
  state.current = 1
  figures.load(answer({}), false)
  state.downPaymentTotal = '100000'
  figures.typeDownPayment()
  figures.load(answer({}, { nake_price: 50000 }), false)
  figures.settle()
  expect(loanError(state)).toBe('包牌首付不能超出裸车价')
})
