import type { Answer } from '@/runtime/answer'
import { useAsked } from '@/forms/asked'

type Asked = Parameters<typeof useAsked<unknown[], unknown>>
type Options = Omit<NonNullable<Asked[2]>, 'event' | 'leave' | 'check'> & {
  question?: Asked[0]
  check?: () => string | false | undefined
}

/** What brings an order on, which is then read anew: `const step = useTradeSteps(order.reload)`. */
export const useTradeSteps =
  (reload: () => Promise<unknown>) =>
  <Given extends unknown[]>(
    act: (...given: Given) => Promise<Answer<unknown> | void>,
    { question, ...options }: Options = {},
  ) =>
    useAsked<Given, unknown>(
      question,
      async (...given) => {
        const answer = await act(...given)
        // The other store may have been quicker.
        if (answer && 'failed' in answer && answer.failed && !answer.lost) void reload()
        return answer
      },
      { ...options, event: reload },
    )

export type TradeStep = ReturnType<typeof useTradeSteps>
