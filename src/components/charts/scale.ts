const STEPS = [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10]
const SPACES = 3
const short = new Intl.NumberFormat('zh-CN', { notation: 'compact' })

/** The lines of a chart that reach over every value: 0, 15, 30, 45 for a highest one of 44. Counts have no halves. */
export function gridOf(values: number[]): number[] {
  const least = Math.max(1, ...values) / SPACES
  const ten = 10 ** Math.max(0, Math.floor(Math.log10(least)))
  const step = STEPS.map((n) => n * ten).find((size) => size >= least && Number.isInteger(size)) ?? 10 * ten
  return Array.from({ length: SPACES + 1 }, (_, line) => line * step)
}

/** 100000 is 10万: there is little room beside the lines. */
export const shortNumber = (value: number) => short.format(value)

/** At most four of the names below a chart, among them the first and the last. */
export function namesBelow(count: number): number[] {
  const shown = Math.min(4, count)
  return Array.from({ length: shown }, (_, at) => Math.round((at * (count - 1)) / Math.max(1, shown - 1)))
}

/** Moves words apart that would lie over each other, as little as possible and none below the foot. */
export function apart(heights: number[], gap: number, foot: number): number[] {
  const order = heights.map((_, index) => index).sort((a, b) => (heights[a] ?? 0) - (heights[b] ?? 0))
  const moved = [...heights]
  let above = -Infinity
  for (const index of order) above = moved[index] = Math.max(moved[index] ?? 0, above + gap)
  let below = foot + gap
  for (const index of order.reverse()) below = moved[index] = Math.min(moved[index] ?? 0, below - gap)
  return moved
}

/** About how wide words of 11 px are. */
export const roomFor = (words: string) => [...words].reduce((sum, sign) => sum + (sign > '\u2e80' ? 11 : 6.5), 0)
