import { shallowRef } from 'vue'
import type { Answer } from '@/runtime/answer'
import { useSubmit } from '@/forms/submit'

type Options = Omit<NonNullable<Parameters<typeof useSubmit<unknown[], unknown>>[1]>, 'event' | 'leave' | 'check'>

/** What brings an order on. Until the page shows what became of it, `settling` holds back all other steps. */
export function useTradeSteps(reload: () => Promise<unknown>) {
  const settling = shallowRef(false)
  const refresh = () => void reload().finally(() => (settling.value = false))

  const step = <Given extends unknown[]>(
    act: (...given: Given) => Promise<Answer<unknown> | void>,
    { onDone, ...options }: Options & { check?: () => string | false | undefined } = {},
  ) =>
    useSubmit<Given, unknown>(
      async (...given) => {
        const answer = await act(...given)
        // The other store may have been quicker, or the answer alone was lost.
        if (answer && 'failed' in answer && answer.failed) void reload()
        return answer
      },
      {
        ...options,
        onDone(data) {
          settling.value = true
          onDone?.(data, [])
        },
        event: refresh,
      },
    )

  return { settling, step }
}
