import { useSubmit } from '@/forms/submit'
import type { Answer } from '@/runtime/answer'
import { emitEvent } from '@/runtime/bus'
import type { Loaded } from '@/runtime/ui'

/** A car on offer; with a `collection_id` it is among one's favourites. */
interface Collected {
  id: number
  collection_id: number
}

interface Ways {
  keep: (id: number) => Promise<Answer<unknown>>
  drop: (collectionID: number) => Promise<Answer<unknown>>
  /** Tells the list of one's favourites. */
  event: 'refreshSourceList' | 'refreshUsedList'
}

/** The star in the foot of a car: `const collect = useCollecting(car, { keep, drop, event })`, then `collect.run(record)`. */
export const useCollecting = (car: Loaded<Collected>, { keep, drop, event }: Ways) =>
  useSubmit(
    async ({ id, collection_id }: Collected) => {
      const answer = await (collection_id ? drop(collection_id) : keep(id))
      // It may have been kept or dropped elsewhere.
      if ('failed' in answer && !answer.lost) void car.reload()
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
