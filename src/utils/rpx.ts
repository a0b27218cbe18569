/** For style bindings, which the build's rpx doesn't reach: a bare number is rpx, and "200rpx 0" reads as in a style sheet. */
export function rpx(size: number | string): string {
  const text = String(size)
  const marked = /^-?[\d.]+$/.test(text) ? `${text}rpx` : text
  return marked.replace(/(-?[\d.]+)rpx/g, 'calc($1 * var(--rpx))')
}
