import { useConfirm } from '@/forms/confirm'
import type { FieldError } from '@/model/missing'
import type { Answer } from '@/runtime/answer'

type ConfirmArgs = Parameters<typeof useConfirm<unknown[], unknown>>
type Options = Omit<NonNullable<ConfirmArgs[2]>, 'event' | 'leave' | 'check'> & {
  question?: ConfirmArgs[0]
  check?: () => FieldError | string | false | undefined
}

/**
 * Actions that advance an order, which is reloaded afterwards.
 * @example
 * const step = useTradeSteps(order.reload)
 */
export const useTradeSteps =
  (reload: () => Promise<unknown>) =>
  <Args extends unknown[]>(
    act: (...args: Args) => Promise<Answer<unknown> | void>,
    { question, ...options }: Options = {},
  ) =>
    useConfirm<Args, unknown>(
      question,
      async (...args) => {
        const answer = await act(...args)
        // The other store may have changed the order first.
        if (answer && 'failed' in answer && answer.failed && !answer.unconfirmed) void reload()
        return answer
      },
      { ...options, event: reload },
    )

export type TradeStep = ReturnType<typeof useTradeSteps>
