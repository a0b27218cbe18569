import { onScopeDispose, readonly, shallowRef } from 'vue'
import { usePage } from '../pages/page'

const now = shallowRef(0)
const tick = () => (now.value = Math.floor(Date.now() / 1000))
let followers = 0
let timer: ReturnType<typeof setInterval> | undefined

/** The current time in Unix seconds, from one clock for the whole app, which stands while nobody sees it. */
export function useSeconds() {
  const page = usePage()
  let follows = false

  function follow(is: boolean) {
    if (is === follows) return
    follows = is
    followers += is ? 1 : -1
    if (is) tick()
    if (followers === 0) clearInterval(timer)
    else if (is && followers === 1) timer = setInterval(tick, 1000)
  }

  tick()
  follow(page.visible.value)
  page.onShow(() => follow(true))
  page.onHide(() => follow(false))
  onScopeDispose(() => follow(false))
  return readonly(now)
}
