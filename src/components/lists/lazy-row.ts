import { shallowRef } from 'vue'

const BATCH_SIZE = 30

/**
 * Renders a long horizontal row of items in steps, as the user scrolls.
 * @example
 * <div class="picks" @scroll.passive="showMore">
 *   <button v-for="one in picked.slice(0, shownCount)">
 */
export function useLazyRow() {
  const shownCount = shallowRef(BATCH_SIZE)
  function showMore({ currentTarget: strip }: Event) {
    if (!(strip instanceof HTMLElement)) return
    const ahead = strip.scrollWidth - strip.scrollLeft - strip.clientWidth
    if (ahead < strip.clientWidth && strip.childElementCount >= shownCount.value) shownCount.value += BATCH_SIZE
  }
  return { shownCount, showMore }
}
