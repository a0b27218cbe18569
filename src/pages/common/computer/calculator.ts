import { inject, provide, type InjectionKey } from 'vue'
import { numberOf } from '@/model/money'
import type { Calculation } from '@/model/quote'
import { showTips } from '@/utils'
import * as figures from './figures'

const PAUSE = 1000

/** Runs later, unless what it gives back is called. */
type Later = (ms: number, run: () => void) => () => void

/**
 * What sets off what. Typing is followed by a pause before the figures change; there is one such pause for the whole
 * page, so that the last key counts.
 */
export function useFigures(state: figures.State, later: Later) {
  let pending: { run: () => void; cancel: () => void } | undefined

  function drop() {
    pending?.cancel()
    pending = undefined
  }

  function afterPause(run: () => void) {
    drop()
    const now = () => {
      pending = undefined
      run()
    }
    pending = { run: now, cancel: later(PAUSE, now) }
  }

  /** Costs were typed and not counted: what was typed into the loan right after took their place in the pause. */
  let isBehind = false

  const sums = () => [state.needToSpend, state.commercialInsurance, numberOf(state.dataForm.price_info.freight)].join()
  let known = sums()

  /** With other costs the loan stays, and the customer pays the difference at once. */
  function follow() {
    const now = sums()
    if (now === known) return
    known = now
    figures.lendRest(state)
    if (numberOf(state.downPaymentTotal) > 0 || numberOf(state.downPayment) > 0) typeLoan()
  }

  function change() {
    isBehind = false
    figures.priceCar(state)
    figures.lendRest(state)
    follow()
  }

  const hasPrice = () => {
    if (figures.barePrice(state)) return true
    showTips('请输入裸车价')
    return false
  }

  function typeLoan() {
    if (!hasPrice()) return
    if (numberOf(state.totalLoanFormat) > figures.barePrice(state) && state.current === 1) {
      drop()
      return showTips(figures.TOO_MUCH_LENT)
    }
    afterPause(() => figures.lend(state))
  }

  function typeDownPayment() {
    afterPause(() => {
      if (!hasPrice()) return
      if (figures.inYuan(state) > figures.barePrice(state)) return showTips(figures.TOO_MUCH_PAID)
      figures.payDown(state)
    })
  }

  function finish() {
    while (pending) {
      pending.cancel()
      pending.run()
    }
  }

  /** What was typed just before counts first: the loan that stood there until then must not take its place. */
  const atOnce = (run: () => void) => () => {
    finish()
    run()
  }

  return {
    typeCost() {
      isBehind = true
      afterPause(change)
    },
    typeLoan,
    typeDownPayment,
    change: atOnce(change),
    /** What was typed counts in the unit in which it was typed; the other one rounds it. */
    changeUnit(unit: number) {
      finish()
      figures.changeUnit(state, unit)
    },
    /** After another term or rate. */
    lendAnew: atOnce(() => figures.lendRest(state)),
    load(answer: Calculation, keepsRates: boolean) {
      finish()
      isBehind = false
      state.dataForm = keepsRates ? { ...answer, annualRate: state.dataForm.annualRate } : answer
      figures.priceCar(state, true)
      if (!keepsRates) figures.takeRate(state)
      figures.lendRest(state)
      follow()
    },
    /** What was typed last counts before anything is saved. */
    settle() {
      finish()
      if (isBehind) change()
      finish()
    },
  }
}

interface Calculator {
  state: figures.State
  figures: ReturnType<typeof useFigures>
}

const calculatorKey: InjectionKey<Calculator> = Symbol('calculator')

/** All parts of the page write into one calculation. */
export function provideCalculator(state: figures.State, later: Later): Calculator['figures'] {
  const calculator = { state, figures: useFigures(state, later) }
  provide(calculatorKey, calculator)
  return calculator.figures
}

export function useCalculator(): Calculator {
  const calculator = inject(calculatorKey)
  if (!calculator) throw new Error('useCalculator is for the parts of the calculator')
  return calculator
}
