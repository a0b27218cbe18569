import { shallowRef } from 'vue'

/** The pending scan. Answered without a text if the scanner is closed. */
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
