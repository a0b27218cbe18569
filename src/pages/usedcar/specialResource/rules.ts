/** What follows the colour outside: of an interior in two colours the first one, and any other text as it came. */
export function insideOf(interior: string) {
  const [first = ''] = interior.split('/')
  return interior.includes('/') || interior === '不限' ? `/${first}` : interior
}
