/** `13800001234` → `138****1234` */
export function JhalfHiddenPhone(phone: string | number | null | undefined): string {
  const text = String(phone ?? '')
  return text.length > 7 ? `${text.slice(0, 3)}****${text.slice(-4)}` : text && `${text.slice(0, 1)}****`
}

/** `13800001234` → `138 0000 1234`, also while it is being typed. */
export const JpartitionPhone = (phone: string | number): string =>
  String(phone)
    .replace(/\D/g, '')
    .replace(/^(\d{3})(\d{0,4})(\d{0,4})/, '$1 $2 $3')

/** `#1B89EE` at 0.1 → `rgba(27, 137, 238, 0.1)`. Other formats are returned unchanged. */
export function JcolorToRgba(colour: string, opacity: number): string {
  const [, red, green, blue] = /^#(..)(..)(..)$/.exec(colour) ?? []
  if (!red || !green || !blue) return colour
  return `rgba(${[red, green, blue].map((part) => parseInt(part, 16)).join(', ')}, ${opacity})`
}
