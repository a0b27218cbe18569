export type AmountKey = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9' | '.' | 'delete'

const MAX_LENGTH = 16

/** The amount after a key press. Keys that would make it invalid are ignored. */
export function afterKey(text: string, key: AmountKey): string {
  if (key === 'delete') return text.slice(0, -1)
  if (key === '.') return text.includes('.') ? text : `${text || '0'}.`
  const hasCents = /\.\d\d$/.test(text)
  const rest = /^0(?!\.)/.test(text) ? text.slice(1) : text
  return hasCents || rest.length >= MAX_LENGTH ? text : rest + key
}
