import type { Answer } from '@/runtime/answer'
import type { ModalOptions } from '@/runtime/ui'
import { useSubmit } from './submit'

interface Question extends Omit<ModalOptions, 'content'> {
  /** A function where the words name what was chosen: what is sent must come from there too. */
  content: string | (() => string)
}

type Options<Given extends unknown[], Data> = Omit<
  NonNullable<Parameters<typeof useSubmit<Given, Data>>[1]>,
  'question'
> & {
  /** Takes something away. */
  ends?: boolean
}

/**
 * `useSubmit` after a yes or no: `const cancel = useAsked('您正在取消寻车！', cancelFindCar, { toast: '取消成功' })`. With
 * another title or other buttons, the question is given whole: `{ content: '确定删除？', confirmText: '确认' }`. Without one,
 * nothing is asked. The question closes with its answer, also where the server then refuses.
 */
export function useAsked<Given extends unknown[], Data>(
  question: string | Question | undefined,
  act: (...given: Given) => Promise<Answer<Data> | void> | void,
  { ends, ...options }: Options<Given, Data> = {},
) {
  return useSubmit<Given, Data>(act, { ...options, question: question ? dialogOf(question, ends) : undefined })
}

function dialogOf(question: string | Question, ends = false): ModalOptions {
  const { content, ...look } = typeof question === 'string' ? { title: '提示', content: question } : question
  return {
    ...look,
    ...(ends && { confirmColor: 'var(--up)' }),
    get content() {
      return typeof content === 'string' ? content : content()
    },
  }
}
