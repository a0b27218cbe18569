import { showModal } from '@/runtime/ui'
import type { Answer } from '@/runtime/answer'
import { useSubmit } from './submit'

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
export function useAsked(
  content: string,
  act: (id: number) => Promise<Answer<unknown>>,
  { ends, title = '提示', confirmText, ...options }: Options = {},
) {
  const doing = useSubmit(act, { wait: 2000, ...options })
  let isAsking = false
  return {
    get busy() {
      return doing.busy
    },
    async run(id: number) {
      if (isAsking || doing.busy) return
      isAsking = true
      const answer = await showModal({ title, content, confirmText, confirmColor: ends ? 'var(--up)' : undefined })
      isAsking = false
      if (answer === 'confirm') doing.run(id)
    },
  }
}
