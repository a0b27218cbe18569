import { shallowReactive, watch, type InjectionKey, type Ref } from 'vue'

type Box = Readonly<Ref<HTMLElement | undefined>>

/** The element that scrolls a component: the page, or a list with its own box. */
export const scrollerKey: InjectionKey<Box> = Symbol('scroller')

/**
 * Position of an element in its scroller. `start` is its offset, `bar` the height covered by sticky bars, and `view`
 * the height that remains. `bar` is read from the element's `scroll-margin-top`, such as `calc(var(--bar, 0px) +
 * var(--strip, 0px))`.
 */
export function usePlace(part: Readonly<Ref<HTMLElement | null>>, scroller: Box) {
  const place = shallowReactive({ start: 0, bar: 0, view: 0 })

  function measure() {
    const around = scroller.value
    // A list hidden behind another one has no position.
    if (!around || !part.value || part.value.getClientRects().length === 0) return
    place.start = part.value.getBoundingClientRect().top - around.getBoundingClientRect().top + around.scrollTop
    place.bar = parseFloat(getComputedStyle(part.value).scrollMarginTop) || 0
    place.view = around.clientHeight - place.bar
  }

  watch(
    [part, scroller],
    ([element, around], _, done) => {
      if (!element || !around) return
      // It also reports the first layout.
      const sizes = new ResizeObserver(measure)
      for (const seen of [around, around.firstElementChild, element]) if (seen) sizes.observe(seen)
      done(() => sizes.disconnect())
    },
    { flush: 'post', immediate: true },
  )
  return place
}

export function onScrolled(scroller: Box, run: (top: number, box: HTMLElement) => void) {
  watch(
    scroller,
    (box, _, done) => {
      if (!box) return
      const scrolled = () => run(box.scrollTop, box)
      box.addEventListener('scroll', scrolled, { passive: true })
      done(() => box.removeEventListener('scroll', scrolled))
    },
    { immediate: true },
  )
}
