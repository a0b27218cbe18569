import { useSubmit } from '@/forms/submit'
import type { Answer } from '@/runtime/answer'
import { emitEvent } from '@/runtime/bus'
import type { Loaded } from '@/runtime/ui'

/** A car on offer. `collection_id` is 0 if it isn't one of the user's favourites. */
interface Collected {
  id: number
  collection_id: number
}

interface Ways {
  keep: (id: number) => Promise<Answer<unknown>>
  drop: (collectionID: number) => Promise<Answer<unknown>>
  /** Updates the list of favourites. */
  event: 'refreshSourceList' | 'refreshUsedList'
}

/**
 * Adds a car to the user's favourites or removes it.
 * @example
 * const collect = useCollecting(car, { keep, drop, event })
 * collect.run(record)
 */
export const useCollecting = (car: Loaded<Collected>, { keep, drop, event }: Ways) =>
  useSubmit(
    async ({ id, collection_id }: Collected) => {
      const answer = await (collection_id ? drop(collection_id) : keep(id))
      // It may have been added or removed on another device.
      if ('failed' in answer && !answer.unconfirmed) void car.reload()
      return answer
    },
    {
      toast: (_, [{ collection_id }]) => (collection_id ? '取消收藏' : '收藏成功'),
      wait: 0,
      event() {
        emitEvent(event)
        return car.reload()
      },
    },
  )
