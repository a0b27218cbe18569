import { shallowRef } from 'vue'

const SOME = 30

/**
 * Renders a long horizontal row of items in steps, as the user scrolls.
 * @example
 * <div class="picks" @scroll.passive="drawMore">
 *   <button v-for="one in picked.slice(0, drawn)">
 */
export function useReached() {
  const drawn = shallowRef(SOME)
  function drawMore({ currentTarget: strip }: Event) {
    if (!(strip instanceof HTMLElement)) return
    const ahead = strip.scrollWidth - strip.scrollLeft - strip.clientWidth
    if (ahead < strip.clientWidth && strip.childElementCount >= drawn.value) drawn.value += SOME
  }
  return { drawn, drawMore }
}
