import { ability } from './shell'

export const vibrate = ability('vibrate', (ms: number): void => void navigator.vibrate?.(ms))

/** Short vibration for a finger that moves along an index or presses a key. */
export const haptic = ability('haptic', (): void => void navigator.vibrate?.(15))

export const speak = ability('speak', (text: string): void => {
  if (!('speechSynthesis' in window)) return
  const words = new SpeechSynthesisUtterance(text)
  words.lang = 'zh-CN'
  speechSynthesis.speak(words)
})

export const hideKeyboard = ability('hideKeyboard', (): void => {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
})
