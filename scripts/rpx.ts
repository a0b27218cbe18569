import type { Plugin } from 'postcss'

/**
 * Converts rpx: 750 are the width of the screen. The result is a `calc()`, so a turned or resized screen needs no
 * script.
 */
export const rpx = (): Plugin => ({
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, 'calc($1 * var(--rpx))')
  },
})
