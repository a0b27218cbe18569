const units = { GB: 2 ** 30, MB: 2 ** 20, KB: 2 ** 10 }

export function sizeText(size: number): string {
  const bytes = Math.trunc(size)
  const [unit, length] = Object.entries(units).find(([, length]) => bytes >= length) ?? []
  return unit && length ? `${(bytes / length).toFixed(2)}${unit}` : `${bytes}B`
}
