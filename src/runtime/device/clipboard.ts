import { ability } from './shell'

/** For pages loaded over plain http, which have no `navigator.clipboard`. */
function copyBySelection(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('setClipboardData:fail')
}

export const setClipboard = ability('setClipboard', async (text: string): Promise<void> => {
  if (!navigator.clipboard) return copyBySelection(text)
  await navigator.clipboard.writeText(text).catch(() => copyBySelection(text))
})

export const getClipboard = ability('getClipboard', async (): Promise<string> => navigator.clipboard.readText())
