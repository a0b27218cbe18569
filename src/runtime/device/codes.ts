import { shallowRef } from 'vue'

/** Somebody waits for the text of a QR code; without one the scanner was closed. */
export const codeQuestion = shallowRef<{ answer: (text?: string) => void }>()

export function askCode(): Promise<string | undefined> {
  codeQuestion.value?.answer()
  return new Promise((resolve) => {
    const answer = (text?: string) => {
      codeQuestion.value = undefined
      resolve(text)
    }
    codeQuestion.value = { answer }
  })
}
