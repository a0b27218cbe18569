import { reactive } from 'vue'
import { circlePosts, ownPosts, posts as postsOnTabs, postsBy } from '@/calls/business'
import { boardOf, CIRCLE_FOLD, foldPosts, HOME_FOLD, type Post } from '@/model/post'
import { onEvent } from '@/runtime/bus'
import { usePaging, type PageQuery, type Rows } from '@/runtime/ui'
import { useJuser } from '@/store'

/** A list of posts, with long ones collapsed. Posts deleted on their own page are removed without a reload. */
function usePostList(ask: (at: PageQuery) => Promise<Rows<Post>>, fold: typeof HOME_FOLD, lazy = false) {
  const posts = usePaging<Post>(
    async (at) => {
      const answer = await ask(at)
      return 'failed' in answer ? answer : { ...answer, data: foldPosts(answer.data, fold) }
    },
    { lazy },
  )
  onEvent('refreshMineMoment', ({ id }) => {
    const others = posts.rows.filter((post) => String(post.id) !== String(id))
    if (others.length < posts.rows.length) posts.change(others)
  })
  return posts
}

/** Posts on the main tabs. With `store`, only those of that store. */
export function usePosts({ store, lazy }: { store?: () => number | undefined; lazy?: boolean } = {}) {
  const posts = usePostList((at) => postsOnTabs(store ? { shop_id: store(), ...at } : at), HOME_FOLD, lazy)
  onEvent('postPublished', () => posts.answered && posts.reload())
  return posts
}

/** Posts on the pages of the dealers' circle, filtered by board, store, author or keyword. */
export const useCirclePosts = (of: () => Parameters<typeof circlePosts>[0], { lazy }: { lazy?: boolean } = {}) =>
  usePostList((at) => circlePosts({ ...of(), ...at }), CIRCLE_FOLD, lazy)

/** The signed-in user's posts. Reloaded when a new one is published. */
export function useOwnPosts() {
  const account = useJuser()
  const author = () => ({
    type: boardOf(account.JuserInfo),
    shop_id: account.JuserInfo?.shop?.id,
    accountID: account.JuserInfo?.id,
  })
  const posts = usePostList((at) => ownPosts({ ...author(), ...at }), CIRCLE_FOLD)
  onEvent('postPublished', posts.reload)
  return posts
}

export const usePostsBy = (accountID: string) => usePostList((at) => postsBy({ accountID, ...at }), CIRCLE_FOLD, true)

/** The expanded posts of a list. Kept outside the rows, so that they stay expanded while the list scrolls. */
export function useExpandedPosts() {
  const ids = reactive(new Set<number>())
  return {
    has: ({ id }: Post) => ids.has(id),
    toggle: ({ id }: Post) => void (ids.delete(id) || ids.add(id)),
  }
}
