import { useSubmit } from './submit'

type Act = Parameters<typeof useSubmit<[id: number], unknown>>[0]
type Options = Parameters<typeof useSubmit<[id: number], unknown>>[1] & {
  /** Takes something away. */
  ends?: boolean
  title?: string
  /** What the button says that goes on. */
  confirmText?: string
}

/**
 * Something that can't be taken back: asks first, then does it, and two seconds after its toast what follows:
 * `const cancel = useAsked('您正在取消寻车！', cancelFindCar, { toast: '取消成功', event: 'refreshXunche' })`.
 */
export const useAsked = (content: string, act: Act, { ends, title = '提示', confirmText, ...options }: Options = {}) =>
  useSubmit(act, {
    wait: 2000,
    ...options,
    question: { title, content, confirmText, confirmColor: ends ? 'var(--up)' : undefined },
  })
