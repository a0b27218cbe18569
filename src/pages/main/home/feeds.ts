import { letterGroups, type LetterGroup } from '@/model/brand'
import { blankPost, foldPosts, HOME_FOLDS_AT, type Post } from '@/model/post'
import { rowsLike } from '@/model/rows'
import { usePaging } from '@/runtime/ui'
import { useHome } from '@/store'
import { adapter } from '@/utils/adapter'
import { messageOf, ok, rowsOf, type Paged } from '@/utils/answer'

/** All brands of the catalogue in one answer; today's hot ones come along. */
export function useBrands() {
  const home = useHome()
  return usePaging<LetterGroup>(
    async () => {
      void home.getJinriPinpaiList()
      const { data: answer } = await adapter({ url: '/apishop/car/pinpaiList', method: 'GET' })
      if (!ok(answer)) return { failed: messageOf(answer) }
      const groups = letterGroups(answer.data)
      return { rows: groups, total: groups.length }
    },
    { lazy: true },
  )
}

/** What dealers tell each other, in the server's order. */
export const usePosts = () =>
  usePaging<Post>(
    async ({ page, limit }) => {
      const { data: answer } = await adapter<Paged<unknown>>({
        url: '/apishop/business/getBusinessList',
        method: 'GET',
        params: { page, limit },
      })
      const sent = rowsOf(answer)
      if ('failed' in sent) return sent
      // What is broken is left out, and must not make its page look like the last one.
      const total = sent.total ?? (sent.rows.length < limit ? 0 : Infinity)
      return { rows: foldPosts(rowsLike(blankPost, sent.rows), HOME_FOLDS_AT), total }
    },
    { lazy: true },
  )
