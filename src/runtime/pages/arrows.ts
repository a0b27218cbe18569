import { nextTick } from 'vue'

/**
 * Keyboard navigation in pickers and calendars: Tab stops at one entry only, and the arrow keys move on from there.
 */
const ROWS = '.van-picker-column'
const ROW = '.van-picker-column__item'
const DAYS = '.van-calendar__body'
const DAY = '.van-calendar__day:not(.van-calendar__day--disabled)'
const CHOSEN = '.van-picker-column__item--selected, .van-calendar__day--start, .van-calendar__day--start-end'

const byRow: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }
const byDay: Record<string, number> = { ArrowUp: -7, ArrowDown: 7, ArrowLeft: -1, ArrowRight: 1 }

const choicesIn = (box: Element) => [...box.querySelectorAll<HTMLElement>(`${ROW}, ${DAY}`)]

export function setTabStops() {
  for (const box of document.querySelectorAll(`${ROWS}, ${DAYS}`)) {
    const choices = choicesIn(box)
    const tabStop = choices.find((choice) => choice.matches(CHOSEN)) ?? choices[0]
    for (const choice of choices) choice.tabIndex = choice === tabStop ? 0 : -1
  }
}

function goTo(choice: HTMLElement | undefined) {
  if (!choice) return
  choice.tabIndex = 0
  // Pickers scroll to their rows themselves.
  choice.focus({ preventScroll: choice.matches(ROW) })
}

export function turnColumn(column: Element, step: number) {
  const rows = choicesIn(column)
  const row = rows[rows.findIndex((row) => row.matches(CHOSEN)) + step]
  row?.click()
  return row
}

/** Moves the focus by `step` days. Beyond the first or last day, it turns to the next month. */
async function stepToDay(days: Element, from: HTMLElement, step: number) {
  const choices = choicesIn(days)
  const next = choices[choices.indexOf(from) + step]
  if (next) return goTo(next)
  const [, before, after] = days.parentElement?.querySelectorAll<HTMLElement>('.van-calendar__header-action') ?? []
  const button = step < 0 ? before : after
  button?.click()
  await nextTick()
  goTo(choicesIn(days).at(step < 0 ? -1 : 0))
}

/** Returns whether the focused element handles this arrow key. */
export function followArrow(key: string, from: HTMLElement): boolean {
  const column = from.closest(ROWS)
  const days = from.closest(DAYS)
  const step = (column && byRow[key]) ?? (days && byDay[key])
  if (!step) return false
  if (column) goTo(turnColumn(column, step))
  else if (days) void stepToDay(days, from, step)
  return true
}
