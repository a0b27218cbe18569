const CHECK_MARKS = '10X98765432'

/** Checks a resident identity number of 18 characters, the last of which is a check digit (ISO 7064, MOD 11-2). */
export function isResidentNumber(text: string): boolean {
  if (!/^\d{17}[\dXx]$/.test(text)) return false
  const sum = [...text.slice(0, 17)].reduce((total, digit, at) => total + Number(digit) * (2 ** (17 - at) % 11), 0)
  return CHECK_MARKS[sum % 11] === text[17]?.toUpperCase()
}
