import type { FieldError } from '@/model/missing'
import type { Answer } from '@/runtime/answer'
import { useConfirm } from '@/forms/confirm'

type Asked = Parameters<typeof useConfirm<unknown[], unknown>>
type Options = Omit<NonNullable<Asked[2]>, 'event' | 'leave' | 'check'> & {
  question?: Asked[0]
  check?: () => FieldError | string | false | undefined
}

/**
 * Actions that advance an order, which is reloaded afterwards.
 * @example
 * const step = useTradeSteps(order.reload)
 */
export const useTradeSteps =
  (reload: () => Promise<unknown>) =>
  <Given extends unknown[]>(
    act: (...given: Given) => Promise<Answer<unknown> | void>,
    { question, ...options }: Options = {},
  ) =>
    useConfirm<Given, unknown>(
      question,
      async (...given) => {
        const answer = await act(...given)
        // The other store may have changed the order first.
        if (answer && 'failed' in answer && answer.failed && !answer.unconfirmed) void reload()
        return answer
      },
      { ...options, event: reload },
    )

export type TradeStep = ReturnType<typeof useTradeSteps>
