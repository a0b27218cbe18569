/** Interior colour, to be shown after the exterior colour. Only the first of several colours is used. */
export function insideOf(interior: string) {
  const [first = ''] = interior.split('/')
  return interior.includes('/') || interior === '不限' ? `/${first}` : interior
}
