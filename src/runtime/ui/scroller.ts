import { shallowReactive, watch, type InjectionKey, type Ref } from 'vue'

type Box = Readonly<Ref<HTMLElement | undefined>>

/** The element that scrolls a component: the page, or a list with its own box. */
export const scrollerKey: InjectionKey<Box> = Symbol('scroller')

/**
 * Position of an element in its scroller. `start` is its offset, `barHeight` the height covered by sticky bars, and
 * `viewHeight` the height that remains. `barHeight` is read from the element's `scroll-margin-top`, such as
 * `calc(var(--bar, 0px) + var(--strip, 0px))`.
 */
export function useElementPosition(part: Readonly<Ref<HTMLElement | null>>, scroller: Box) {
  const position = shallowReactive({ start: 0, barHeight: 0, viewHeight: 0 })

  function measure() {
    const around = scroller.value
    // A list hidden behind another one has no position.
    if (!around || !part.value || part.value.getClientRects().length === 0) return
    position.start = part.value.getBoundingClientRect().top - around.getBoundingClientRect().top + around.scrollTop
    position.barHeight = parseFloat(getComputedStyle(part.value).scrollMarginTop) || 0
    position.viewHeight = around.clientHeight - position.barHeight
  }

  watch(
    [part, scroller],
    ([element, around], _, onCleanup) => {
      if (!element || !around) return
      // It also reports the first layout.
      const sizes = new ResizeObserver(measure)
      for (const seen of [around, around.firstElementChild, element]) if (seen) sizes.observe(seen)
      onCleanup(() => sizes.disconnect())
    },
    { flush: 'post', immediate: true },
  )
  return position
}

export function onScrolled(scroller: Box, run: (top: number, box: HTMLElement) => void) {
  watch(
    scroller,
    (box, _, onCleanup) => {
      if (!box) return
      const scrolled = () => run(box.scrollTop, box)
      box.addEventListener('scroll', scrolled, { passive: true })
      onCleanup(() => box.removeEventListener('scroll', scrolled))
    },
    { immediate: true },
  )
}
