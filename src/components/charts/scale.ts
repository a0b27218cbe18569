const STEPS = [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10]
const INTERVALS = 3
const short = new Intl.NumberFormat('zh-CN', { notation: 'compact' })

/**
 * Values of the grid lines, covering all `values`: 0, 15, 30, 45 if the highest is 44. They are integers, as counts
 * are.
 */
export function gridOf(values: number[]): number[] {
  const minStep = Math.max(1, ...values) / INTERVALS
  const ten = 10 ** Math.max(0, Math.floor(Math.log10(minStep)))
  const step = STEPS.map((n) => n * ten).find((size) => size >= minStep && Number.isInteger(size)) ?? 10 * ten
  return Array.from({ length: INTERVALS + 1 }, (_, line) => line * step)
}

/** Formats 100000 as 10万, as there is little room beside the lines. */
export const shortNumber = (value: number) => short.format(value)

/** Indexes of the names shown below a chart: at most four, including the first and the last. */
export function namesBelow(count: number): number[] {
  const shown = Math.min(4, count)
  return Array.from({ length: shown }, (_, index) => Math.round((index * (count - 1)) / Math.max(1, shown - 1)))
}

/** Moves labels down until they are `gap` apart, or up if they would end up below `foot`. */
export function spreadLabels(heights: number[], gap: number, foot: number): number[] {
  const order = heights.map((_, index) => index).sort((a, b) => (heights[a] ?? 0) - (heights[b] ?? 0))
  const moved = [...heights]
  let above = -Infinity
  for (const index of order) above = moved[index] = Math.max(moved[index] ?? 0, above + gap)
  let below = foot + gap
  for (const index of order.reverse()) below = moved[index] = Math.min(moved[index] ?? 0, below - gap)
  return moved
}

/** Estimated width at 11 px. */
export const textWidth = (text: string) =>
  [...text].reduce((sum, character) => sum + (character > '\u2e80' ? 11 : 6.5), 0)
