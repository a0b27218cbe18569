import { nextTick } from 'vue'

/** Years of a picker and days of a calendar are too many to tab through: Tab meets one of them, arrows lead on. */
const ROWS = '.van-picker-column'
const ROW = '.van-picker-column__item'
const DAYS = '.van-calendar__body'
const DAY = '.van-calendar__day:not(.van-calendar__day--disabled)'
const CHOSEN = '.van-picker-column__item--selected, .van-calendar__day--start, .van-calendar__day--start-end'

const byRow: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }
const byDay: Record<string, number> = { ArrowUp: -7, ArrowDown: 7, ArrowLeft: -1, ArrowRight: 1 }

const choicesIn = (box: Element) => [...box.querySelectorAll<HTMLElement>(`${ROW}, ${DAY}`)]

export function meetOneOfEach() {
  for (const box of document.querySelectorAll(`${ROWS}, ${DAYS}`)) {
    const choices = choicesIn(box)
    const met = choices.find((choice) => choice.matches(CHOSEN)) ?? choices[0]
    for (const choice of choices) choice.tabIndex = choice === met ? 0 : -1
  }
}

function goTo(choice: HTMLElement | undefined) {
  if (!choice) return
  choice.tabIndex = 0
  // The picker itself brings its rows into sight.
  choice.focus({ preventScroll: choice.matches(ROW) })
}

/** Chooses the row that lies so many steps below. */
export function turnColumn(column: Element, step: number) {
  const rows = choicesIn(column)
  const row = rows[rows.findIndex((row) => row.matches(CHOSEN)) + step]
  row?.click()
  return row
}

/** Beyond the first and last day lies another month. */
async function stepToDay(days: Element, from: HTMLElement, step: number) {
  const choices = choicesIn(days)
  const next = choices[choices.indexOf(from) + step]
  if (next) return goTo(next)
  const [, before, after] = days.parentElement?.querySelectorAll<HTMLElement>('.van-calendar__header-action') ?? []
  const leaf = step < 0 ? before : after
  leaf?.click()
  await nextTick()
  goTo(choicesIn(days).at(step < 0 ? -1 : 0))
}

/** Whether the arrow means something where the keyboard stands. */
export function followArrow(key: string, from: HTMLElement): boolean {
  const column = from.closest(ROWS)
  const days = from.closest(DAYS)
  const step = (column && byRow[key]) ?? (days && byDay[key])
  if (!step) return false
  if (column) goTo(turnColumn(column, step))
  else if (days) void stepToDay(days, from, step)
  return true
}
