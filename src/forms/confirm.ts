import type { Answer } from '@/runtime/answer'
import type { ModalOptions } from '@/runtime/ui'
import { useSubmit } from './submit'

interface Question extends Omit<ModalOptions, 'content'> {
  /** A function if the text depends on a selection made on the page. */
  content: string | (() => string)
}

type Options<Args extends unknown[], Data> = Omit<
  NonNullable<Parameters<typeof useSubmit<Args, Data>>[1]>,
  'question'
> & {
  /** Destructive: the confirm button is red. */
  destructive?: boolean
}

/**
 * `useSubmit` behind a confirmation dialog. Pass an object for another title or other buttons, such as
 * `{ content: '确定删除？', confirmText: '确认' }`; `undefined` skips the dialog.
 *
 * @example
 * const cancel = useConfirm('您正在取消寻车！', cancelWantedCar, { toast: '取消成功' })
 */
export function useConfirm<Args extends unknown[], Data>(
  question: string | Question | undefined,
  act: (...args: Args) => Promise<Answer<Data> | void> | void,
  { destructive, ...options }: Options<Args, Data> = {},
) {
  return useSubmit<Args, Data>(act, { ...options, question: question ? dialogOf(question, destructive) : undefined })
}

function dialogOf(question: string | Question, destructive = false): ModalOptions {
  const { content, ...options } = typeof question === 'string' ? { title: '提示', content: question } : question
  return {
    ...options,
    ...(destructive && { confirmColor: 'var(--up)' }),
    get content() {
      return typeof content === 'string' ? content : content()
    },
  }
}
