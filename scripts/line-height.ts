import type { Plugin } from 'postcss'

/** Adds the line height to a font size: `font-size: var(--t14)` also sets `line-height: var(--t14-line)`. */
export const lineHeight = (): Plugin => ({
  postcssPlugin: 'line-height',
  Declaration: {
    'font-size'(declaration) {
      const size = /^var\((--t\d+)\)$/.exec(declaration.value)?.[1]
      const isSet = declaration.next()?.toString().startsWith('line-height')
      if (size && !isSet) declaration.after({ prop: 'line-height', value: `var(${size}-line)` })
    },
  },
})
