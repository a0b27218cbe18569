import { computed, nextTick, onUnmounted, shallowRef, watch, type Ref } from 'vue'
import { onIdle } from '../idle'
import { onScrolled } from './scroller'
import type { Line } from './virtual-line'

/** Assumed height of a line in px, until the first ones are measured. */
const HEIGHT = 100
/** Number of lines rendered at first. Once they are measured, those that fill the screen follow in the same frame. */
const FIRST = 4
/** Lines within this distance of the screen, in px, are rendered at once. */
const NEAR = 200
/**
 * In screen heights: while the phone is idle, lines up to `AHEAD` are rendered in advance, and those beyond `FAR` are
 * removed.
 */
const AHEAD = 0.5
const FAR = 1.5
/** Lines this far away are removed even during scrolling: a slow phone is never idle then. */
const TOO_FAR = 4

/**
 * Virtual list: renders only the lines near the screen, and returns the space that the others take above and below.
 * Scrolling renders missing lines at once. While the phone is idle, more are rendered in advance and distant ones
 * removed. Lines keep their measured height; others are assumed to be as high as the first ones.
 */
export function useVirtualRows<Row>(
  lines: Readonly<Ref<Line<Row>[]>>,
  {
    scroller,
    body,
    position,
    isHidden,
  }: {
    scroller: Readonly<Ref<HTMLElement | undefined>>
    /** Contains the rendered lines. */
    body: Readonly<Ref<HTMLElement | null>>
    position: { start: number; barHeight: number; viewHeight: number }
    /** Whether the list is hidden. */
    isHidden: () => boolean
  },
) {
  const heights = new Map<Line<Row>['key'], number>()
  /** Average height of the first lines, assumed for all that haven't been measured. */
  const averageHeight = shallowRef<number>()
  const height = () => averageHeight.value ?? HEIGHT
  const heightOf = ({ key }: Line<Row>) => heights.get(key) ?? height()
  const roomOf = (some: Line<Row>[]) => some.reduce((room, line) => room + heightOf(line), 0)
  const linesIn = (room: number) => Math.ceil(room / height())
  const screen = () => position.viewHeight || window.innerHeight

  const rendered = shallowRef({ from: 0, to: Math.min(lines.value.length, FIRST) })
  const shown = computed(() => lines.value.slice(rendered.value.from, rendered.value.to))
  const above = computed(() => roomOf(lines.value.slice(0, rendered.value.from)))
  const below = computed(() => roomOf(lines.value.slice(rendered.value.to)))

  /** Sets which lines are rendered. Returns whether this has changed. */
  function render(from: number, to: number): boolean {
    const next = { from: Math.max(0, from), to: Math.min(lines.value.length, to) }
    const hasChanged = next.from !== rendered.value.from || next.to !== rendered.value.to
    if (hasChanged) rendered.value = next
    return hasChanged
  }

  /** Stores the heights of the rendered lines: when they are removed, their space stays. */
  function measure() {
    for (const [i, element] of [...(body.value?.children ?? [])].entries()) {
      const line = shown.value[i]
      if (line) heights.set(line.key, element.getBoundingClientRect().height)
    }
  }

  /**
   * Returns how far the rendered lines extend beyond the top and bottom of the screen; undefined while the list is
   * hidden.
   */
  function reach() {
    const box = scroller.value
    const room = body.value?.offsetHeight
    if (!box || !room || isHidden()) return undefined
    averageHeight.value ??= room / shown.value.length
    const top = box.scrollTop + position.barHeight - position.start
    return { top, up: top - above.value, down: above.value + room - top - screen() }
  }

  /** Renders the lines at a new position, where none are rendered yet. */
  function jump(top: number) {
    measure()
    let room = 0
    const first = lines.value.findIndex((line) => (room += heightOf(line)) > top - NEAR)
    const count = linesIn(screen() + 2 * NEAR)
    const last = lines.value.length - count
    const from = first < 0 ? last : Math.min(first, last)
    return render(from, from + count)
  }

  function update() {
    const now = reach()
    if (!now) return
    const { from, to } = rendered.value
    const isBelow = now.down < -screen() && to < lines.value.length
    const isAbove = now.up < -screen() && from > 0
    if (isBelow || isAbove) fill(jump(now.top))
    else if (now.down < NEAR && to < lines.value.length) fill(render(from, to + linesIn(NEAR - now.down)))
    else if (now.up < NEAR && from > 0) fill(render(from - linesIn(NEAR - now.up), to))
    else if (Math.max(now.up, now.down) < TOO_FAR * screen() || !removeDistant(now)) schedule()
  }

  /**
   * Lines lower than expected leave space for more, so check again. The ResizeObserver doesn't notice it if the
   * height of the list stays the same.
   */
  function fill(hasDrawn: boolean) {
    if (hasDrawn) void nextTick(update)
  }

  let cancelIdle: (() => void) | undefined
  function schedule() {
    cancelIdle ??= onIdle(() => {
      cancelIdle = undefined
      renderAhead()
    })
  }
  onUnmounted(() => cancelIdle?.())

  /** One small step: renders a line in advance, or removes distant ones. */
  function renderAhead() {
    const now = reach()
    if (!now) return
    const { from, to } = rendered.value
    const ahead = AHEAD * screen()
    const hasGrown = (now.down < ahead && render(from, to + 1)) || (now.up < ahead && render(from - 1, to))
    if (hasGrown || removeDistant(now)) schedule()
  }

  /**
   * Removes distant lines. The others always stay higher than the screen, even if the whole list is out of view. For
   * scroll anchoring, the browser picks an element that is fully visible: this must be a line, not the container of
   * all lines.
   */
  function removeDistant({ up, down }: { up: number; down: number }) {
    const far = FAR * screen()
    if (up < far && down < far) return false
    measure()
    const { from, to } = rendered.value
    /**
     * Counts the lines to remove from one edge. A line several screens high is removed only once its end is far away.
     */
    const spare = (lines: Line<Row>[], reached: number) => {
      if (reached < far) return 0
      let room = Math.min(reached - 2 * AHEAD * screen(), up + down - AHEAD * screen())
      const near = lines.findIndex((line) => (room -= heightOf(line)) < 0)
      return Math.max(0, near)
    }
    const [first, last] = [spare(shown.value, up), spare(shown.value.toReversed(), down)]
    return render(from + first, to - last)
  }

  // Rendered lines stay rendered, even if lines above them were added or removed.
  watch(lines, (all, before) => {
    const { from, to } = rendered.value
    const first = before[from]?.key
    const now = from === 0 ? 0 : all.findIndex(({ key }) => key === first)
    render(Math.max(0, now), Math.max(0, now) + Math.max(to - from, linesIn(screen())))
  })

  onScrolled(scroller, update)
  watch(
    body,
    (element, _, onCleanup) => {
      if (!element) return
      const sizes = new ResizeObserver(update)
      sizes.observe(element)
      onCleanup(() => sizes.disconnect())
    },
    { flush: 'post', immediate: true },
  )
  watch([lines, isHidden, () => position.start, () => position.viewHeight], update, { flush: 'post' })

  return { rendered, shown, above, below, roomOf }
}
