/** Parts of a whole, the largest first; the names always stand beside them. */
const parts = ['#0d70d6', '#3aa1ff', '#8cc6ff', '#cae6ff', '#4a6178', '#7c93ab', '#a9bacb', '#d3dce5']
export const partColour = (index: number) => parts[index % parts.length] ?? ''

const bands = ['#0d70d6', '#3aa1ff', '#8cc6ff', '#cae6ff', '#e3f1ff']

/** A funnel's bands from the mouth to the goal, which is always the darkest; fields beside it bear the same colours. */
export const bandColours = (count: number) =>
  Array.from({ length: count }, (_, index) => bands[Math.min(count - 1 - index, bands.length - 1)] ?? '')
