import { computed, inject, onUnmounted, shallowReactive, shallowRef, watch, watchEffect, type ShallowRef } from 'vue'
import { pageKey, type Page } from '../pages/page'

interface Failure {
  reason: string
  /** Shown in one line, as part of a page. */
  small: boolean
  box: HTMLElement
}

const onPage = new WeakMap<Page, Map<symbol, Failure>>()

function failuresOn(page: Page) {
  const failures = onPage.get(page) ?? shallowReactive(new Map<symbol, Failure>())
  onPage.set(page, failures)
  return failures
}

const isAbove = (other: Failure, mine: Failure) =>
  (other.box.compareDocumentPosition(mine.box) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0

/**
 * Returns whether to show an error. Without a network, all parts of a page fail with the same one: a small part
 * leaves it to a large one or to the first small one. `failure` returns undefined if nothing has failed.
 */
export function useSharedError(
  failure: () => Omit<Failure, 'box'> | undefined,
  box: Readonly<ShallowRef<HTMLElement | null>>,
) {
  const page = inject(pageKey, undefined)
  if (!page) return computed(() => true)
  const failures = failuresOn(page)
  const me = Symbol('failure')

  /** Parts in a hidden tab don't count. */
  const isInSight = shallowRef(false)
  watch(
    box,
    (element, _, onCleanup) => {
      if (!element) return
      const observer = new ResizeObserver(() => (isInSight.value = element.offsetWidth > 0))
      observer.observe(element)
      onCleanup(() => observer.disconnect())
    },
    { flush: 'post', immediate: true },
  )
  watchEffect(() => {
    const mine = failure()
    if (box.value && mine && isInSight.value) failures.set(me, { ...mine, box: box.value })
    else failures.delete(me)
  })
  onUnmounted(() => failures.delete(me))

  return computed(() => {
    const mine = failures.get(me)
    if (!mine?.small) return true
    const others = [...failures.values()].filter((other) => other !== mine && other.reason === mine.reason)
    return !others.some((other) => !other.small || isAbove(other, mine))
  })
}
