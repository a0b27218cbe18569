import { computed, onScopeDispose, readonly, shallowRef } from 'vue'
import { usePage } from '../pages/page'

const now = shallowRef(0)
const tick = () => (now.value = Math.floor(Date.now() / 1000))
let followers = 0
let timer: ReturnType<typeof setInterval> | undefined

/**
 * Returns the current time in Unix seconds. The whole app shares one timer, which only runs while a page that uses it
 * is visible.
 */
export function useSeconds() {
  const page = usePage()
  let isFollowing = false

  function follow(isVisible: boolean) {
    if (isVisible === isFollowing) return
    isFollowing = isVisible
    followers += isVisible ? 1 : -1
    if (isVisible) tick()
    if (followers === 0) clearInterval(timer)
    else if (isVisible && followers === 1) timer = setInterval(tick, 1000)
  }

  tick()
  follow(page.visible.value)
  page.onShow(() => follow(true))
  page.onHide(() => follow(false))
  onScopeDispose(() => follow(false))
  return readonly(now)
}

/**
 * Returns the start of the current day in milliseconds. It changes at midnight, or when the page is next visible.
 *
 * @example
 * watch(useToday(), figures.reload)
 */
export function useToday() {
  const now = useSeconds()
  return computed(() => new Date(now.value * 1000).setHours(0, 0, 0, 0))
}
