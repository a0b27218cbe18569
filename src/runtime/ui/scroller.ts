import { shallowReactive, watch, type InjectionKey, type Ref } from 'vue'

type Box = Readonly<Ref<HTMLElement | undefined>>

/** The box that scrolls what stands inside it: the page, or a list with a box of its own. */
export const scrollerKey: InjectionKey<Box> = Symbol('scroller')

/**
 * Where a part of the page lies in the box that scrolls it. The part's `scroll-margin-top` says how much of the box
 * is covered by bars that stay: `calc(var(--bar, 0px) + var(--strip, 0px))`.
 */
export function usePlace(part: Readonly<Ref<HTMLElement | null>>, scroller: Box) {
  const place = shallowReactive({ start: 0, bar: 0, view: 0 })

  function measure() {
    const around = scroller.value
    // What another list hides lies nowhere.
    if (!around || !part.value || part.value.getClientRects().length === 0) return
    place.start = part.value.getBoundingClientRect().top - around.getBoundingClientRect().top + around.scrollTop
    place.bar = parseFloat(getComputedStyle(part.value).scrollMarginTop) || 0
    place.view = around.clientHeight - place.bar
  }

  watch(
    [part, scroller],
    ([element, around], _, done) => {
      if (!element || !around) return
      // It also tells of the first layout.
      const sizes = new ResizeObserver(measure)
      for (const seen of [around, around.firstElementChild, element]) if (seen) sizes.observe(seen)
      done(() => sizes.disconnect())
    },
    { flush: 'post', immediate: true },
  )
  return place
}

/** Runs at every scrolling of a box. */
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
