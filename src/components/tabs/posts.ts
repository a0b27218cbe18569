import { posts } from '@/calls/business'
import { foldPosts, HOME_FOLDS_AT, type Post } from '@/model/post'
import { usePaging } from '@/runtime/ui'

/** The circle of dealers, long posts folded; with a store, only what that one has written. */
export const usePosts = ({ store, lazy = false }: { store?: () => number | undefined; lazy?: boolean } = {}) =>
  usePaging<Post>(
    async (at) => {
      const answer = await posts(store ? { shop_id: store(), ...at } : at)
      return 'failed' in answer ? answer : { ...answer, data: foldPosts(answer.data, HOME_FOLDS_AT) }
    },
    { lazy },
  )
