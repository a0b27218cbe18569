/**
 * For style bindings, which the build's rpx conversion doesn't reach. A plain number is in rpx. A text such as
 * "200rpx 0" works as in a style sheet.
 */
export function rpx(size: number | string): string {
  const text = String(size)
  const marked = /^-?[\d.]+$/.test(text) ? `${text}rpx` : text
  return marked.replace(/(-?[\d.]+)rpx/g, 'calc($1 * var(--rpx))')
}
