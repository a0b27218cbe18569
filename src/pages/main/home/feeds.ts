import { posts } from '@/calls/business'
import { catalogueBrands } from '@/calls/car'
import { letterGroups, type LetterGroup } from '@/model/brand'
import { foldPosts, HOME_FOLDS_AT, type Post } from '@/model/post'
import { usePaging } from '@/runtime/ui'
import { useHome } from '@/store'
import { messageOf, ok } from '@/utils/answer'

/** All brands of the catalogue in one answer; today's hot ones come along. */
export function useBrands() {
  const home = useHome()
  return usePaging<LetterGroup>(
    async () => {
      void home.getJinriPinpaiList()
      const answer = await catalogueBrands({ quiet: true })
      if (!ok(answer)) return { failed: messageOf(answer) }
      const groups = letterGroups(answer.data)
      return { rows: groups, total: groups.length }
    },
    { lazy: true },
  )
}

export const usePosts = () =>
  usePaging<Post>(
    async (at) => {
      const answer = await posts(at)
      return 'failed' in answer ? answer : { ...answer, rows: foldPosts(answer.rows, HOME_FOLDS_AT) }
    },
    { lazy: true },
  )
