/** Colours for the parts of a whole, largest first. The names are always shown beside them. */
const parts = ['#0d70d6', '#3aa1ff', '#8cc6ff', '#cae6ff', '#4a6178', '#7c93ab', '#a9bacb', '#d3dce5']
export const partColour = (index: number) => parts[index % parts.length] ?? ''

const bands = ['#0d70d6', '#3aa1ff', '#8cc6ff', '#cae6ff', '#e3f1ff']

/**
 * Colours of a funnel's bands from top to bottom. The last step is always the darkest. Fields beside a funnel use the
 * same colours.
 */
export const bandColours = (count: number) =>
  Array.from({ length: count }, (_, index) => bands[Math.min(count - 1 - index, bands.length - 1)] ?? '')
