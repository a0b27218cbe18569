const CHECK_MARKS = '10X98765432'

/** The 18 characters of a resident identity number, the last one being its check mark (ISO 7064, MOD 11-2). */
export function isResidentNumber(text: string): boolean {
  if (!/^\d{17}[\dXx]$/.test(text)) return false
  const sum = [...text.slice(0, 17)].reduce((total, digit, at) => total + Number(digit) * (2 ** (17 - at) % 11), 0)
  return CHECK_MARKS[sum % 11] === text[17]?.toUpperCase()
}
