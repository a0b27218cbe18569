import { reactive } from 'vue'
import { circlePosts, ownPosts, posts as postsOnTabs, postsBy } from '@/calls/business'
import { boardOf, CIRCLE_FOLD, foldPosts, HOME_FOLD, type Post } from '@/model/post'
import { onEvent } from '@/runtime/bus'
import { usePaging, type Asked, type Rows } from '@/runtime/ui'
import { useJuser } from '@/store'

/** A list of posts, long ones folded. What is deleted on a post's own page leaves it without a question. */
function usePostList(ask: (at: Asked) => Promise<Rows<Post>>, fold: typeof HOME_FOLD, lazy = false) {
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

/** The circle of dealers on the main tabs; with the signed-in person's store, only what that one has written. */
export function usePosts({ store, lazy }: { store?: () => number | undefined; lazy?: boolean } = {}) {
  const posts = usePostList((at) => postsOnTabs(store ? { shop_id: store(), ...at } : at), HOME_FOLD, lazy)
  onEvent('postPublished', () => posts.answered && posts.reload())
  return posts
}

/** The circle on its own pages, narrowed by board, store, person or word. */
export const useCirclePosts = (of: () => Parameters<typeof circlePosts>[0], { lazy }: { lazy?: boolean } = {}) =>
  usePostList((at) => circlePosts({ ...of(), ...at }), CIRCLE_FOLD, lazy)

/** What the signed-in person has written. Whatever is published while the list is open joins it. */
export function useOwnPosts() {
  const account = useJuser()
  const own = () => ({
    type: boardOf(account.JuserInfo),
    shop_id: account.JuserInfo?.shop?.id,
    accountID: account.JuserInfo?.id,
  })
  const posts = usePostList((at) => ownPosts({ ...own(), ...at }), CIRCLE_FOLD)
  onEvent('postPublished', posts.reload)
  return posts
}

/** What one person has written. */
export const usePostsBy = (accountID: string) => usePostList((at) => postsBy({ accountID, ...at }), CIRCLE_FOLD, true)

/** Long posts that a reader has opened; they stay so while he scrolls. */
export function useUnfolded() {
  const ids = reactive(new Set<number>())
  return {
    has: ({ id }: Post) => ids.has(id),
    turn: ({ id }: Post) => void (ids.delete(id) || ids.add(id)),
  }
}
