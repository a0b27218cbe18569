import { inject, provide, type InjectionKey } from 'vue'
import { numberOf } from '@/model/money'
import type { Calculation } from '@/model/quote'
import { showTips } from '@/utils/system'
import * as figures from './figures'

const TYPING_DELAY = 1000

/** Like `setTimeout`, but returns a function that cancels it. */
type Later = (ms: number, run: () => void) => () => void

/**
 * Updates the figures after each change. Typing is debounced with one timer for the whole page, so that new input
 * replaces a pending update.
 */
export function useFigures(state: figures.State, later: Later) {
  let pending: { run: () => void; cancel: () => void } | undefined

  function cancelPending() {
    pending?.cancel()
    pending = undefined
  }

  function afterPause(run: () => void) {
    cancelPending()
    const apply = () => {
      pending = undefined
      run()
    }
    pending = { run: apply, cancel: later(TYPING_DELAY, apply) }
  }

  /** Typed costs aren't included yet: input in the loan fields may have replaced their pending update. */
  let hasNewCosts = false

  const costs = () => [state.needToSpend, state.commercialInsurance, numberOf(state.dataForm.price_info.freight)].join()
  let lastCosts = costs()

  /** If the costs change, the loan stays the same, and the total down payment covers the difference. */
  function followCosts() {
    const newCosts = costs()
    if (newCosts === lastCosts) return
    lastCosts = newCosts
    figures.updateLoan(state)
    if (numberOf(state.downPaymentTotal) > 0 || numberOf(state.downPayment) > 0) typeLoan()
  }

  function change() {
    hasNewCosts = false
    figures.priceCar(state)
    figures.updateLoan(state)
    followCosts()
  }

  const hasPrice = () => {
    if (figures.barePrice(state)) return true
    showTips('请输入裸车价')
    return false
  }

  function typeLoan() {
    if (!hasPrice()) return
    if (numberOf(state.totalLoanFormat) > figures.barePrice(state) && state.current === 1) {
      cancelPending()
      return showTips(figures.TOO_MUCH_LENT)
    }
    afterPause(() => figures.updateDownPayment(state))
  }

  function typeDownPayment() {
    afterPause(() => {
      if (!hasPrice()) return
      if (figures.inYuan(state) > figures.barePrice(state)) return showTips(figures.TOO_MUCH_PAID)
      figures.updateFromTotal(state)
    })
  }

  function applyPending() {
    while (pending) {
      pending.cancel()
      pending.run()
    }
  }

  /** Applies pending input first. Otherwise, the previous loan would overwrite it. */
  const atOnce = (run: () => void) => () => {
    applyPending()
    run()
  }

  return {
    typeCost() {
      hasNewCosts = true
      afterPause(change)
    },
    typeLoan,
    typeDownPayment,
    change: atOnce(change),
    /** Applies pending input first, in the unit in which it was typed, as converting rounds it. */
    changeUnit(unit: number) {
      applyPending()
      figures.changeUnit(state, unit)
    },
    /** Updates the loan after a change of term or rate. */
    updateLoan: atOnce(() => figures.updateLoan(state)),
    load(answer: Calculation, keepsRates: boolean) {
      applyPending()
      hasNewCosts = false
      state.dataForm = keepsRates ? { ...answer, annualRate: state.dataForm.annualRate } : answer
      figures.priceCar(state, true)
      if (!keepsRates) figures.applyPlatformRate(state)
      figures.updateLoan(state)
      followCosts()
    },
    /** Applies all pending input, for example before saving. */
    settle() {
      applyPending()
      if (hasNewCosts) change()
      applyPending()
    },
  }
}

interface Calculator {
  state: figures.State
  figures: ReturnType<typeof useFigures>
}

const calculatorKey: InjectionKey<Calculator> = Symbol('calculator')

/** Shares one calculation between all components of the page. */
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
