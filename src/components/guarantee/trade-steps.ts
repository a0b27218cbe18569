import type { Answer } from '@/runtime/answer'
import { useSubmit } from '@/forms/submit'

type Options = Omit<NonNullable<Parameters<typeof useSubmit<unknown[], unknown>>[1]>, 'event' | 'leave' | 'check'> & {
  check?: () => string | false | undefined
}

/** What brings an order on, which is then read anew: `const step = useTradeSteps(order.reload)`. */
export const useTradeSteps =
  (reload: () => Promise<unknown>) =>
  <Given extends unknown[]>(act: (...given: Given) => Promise<Answer<unknown> | void>, options: Options = {}) =>
    useSubmit<Given, unknown>(
      async (...given) => {
        const answer = await act(...given)
        // The other store may have been quicker.
        if (answer && 'failed' in answer && answer.failed && !answer.lost) void reload()
        return answer
      },
      { ...options, event: reload },
    )

export type TradeStep = ReturnType<typeof useTradeSteps>
