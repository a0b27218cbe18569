import { computed, nextTick, onUnmounted, shallowRef, watch, type Ref } from 'vue'
import { onIdle } from '../idle'
import type { Line } from './drawn-line'
import { onScrolled } from './scroller'

/** Before the first lines are seen, each is taken for this high. */
const HEIGHT = 100
/** So many stand first; once their height is known, as many follow in the same frame as the screen has room for. */
const FIRST = 4
/** What comes this near to the screen is drawn at once. */
const NEAR = 200
/** In screens: so much is drawn beforehand while the phone has time, and let go of when it lies further away. */
const AHEAD = 0.5
const FAR = 1.5
/** A slow phone has no time while somebody scrolls: what lies this far away goes all the same. */
const TOO_FAR = 4

/** Virtual list: which lines of a long one are drawn, and how much room the others take above and below them. */
export function useDrawnLines<Row>(
  lines: Readonly<Ref<Line<Row>[]>>,
  at: {
    scroller: Readonly<Ref<HTMLElement | undefined>>
    /** Holds the drawn lines. */
    body: Readonly<Ref<HTMLElement | null>>
    place: { start: number; bar: number; view: number }
    /** Nobody sees the list. */
    isAway: () => boolean
  },
) {
  const heights = new Map<Line<Row>['key'], number>()
  /** Lines are alike: the first ones tell how high the others will be. */
  const usual = shallowRef<number>()
  const height = () => usual.value ?? HEIGHT
  const heightOf = ({ key }: Line<Row>) => heights.get(key) ?? height()
  const roomOf = (some: Line<Row>[]) => some.reduce((room, line) => room + heightOf(line), 0)
  const linesIn = (room: number) => Math.ceil(room / height())
  const screen = () => at.place.view || window.innerHeight

  const drawn = shallowRef({ from: 0, to: Math.min(lines.value.length, FIRST) })
  const shown = computed(() => lines.value.slice(drawn.value.from, drawn.value.to))
  const above = computed(() => roomOf(lines.value.slice(0, drawn.value.from)))
  const below = computed(() => roomOf(lines.value.slice(drawn.value.to)))

  /** Says whether that changes anything. */
  function draw(from: number, to: number): boolean {
    const next = { from: Math.max(0, from), to: Math.min(lines.value.length, to) }
    const hasChanged = next.from !== drawn.value.from || next.to !== drawn.value.to
    if (hasChanged) drawn.value = next
    return hasChanged
  }

  /** The lines that are let go of keep their room. */
  function measure() {
    for (const [i, element] of [...(at.body.value?.children ?? [])].entries()) {
      const line = shown.value[i]
      if (line) heights.set(line.key, element.getBoundingClientRect().height)
    }
  }

  /** How far the drawn lines reach beyond the screen at its top and its bottom; nothing while nobody sees the list. */
  function reach() {
    const box = at.scroller.value
    const room = at.body.value?.offsetHeight
    if (!box || !room || at.isAway()) return undefined
    usual.value ??= room / shown.value.length
    const top = box.scrollTop + at.place.bar - at.place.start
    return { top, up: top - above.value, down: above.value + room - top - screen() }
  }

  /** The reader has gone where nothing is drawn. */
  function jump(top: number) {
    measure()
    let room = 0
    const first = lines.value.findIndex((line) => (room += heightOf(line)) > top - NEAR)
    const many = linesIn(screen() + 2 * NEAR)
    const last = lines.value.length - many
    const from = first < 0 ? last : Math.min(first, last)
    return draw(from, from + many)
  }

  function look() {
    const now = reach()
    if (!now) return
    const { from, to } = drawn.value
    const isBelow = now.down < -screen() && to < lines.value.length
    const isAbove = now.up < -screen() && from > 0
    if (isBelow || isAbove) fill(jump(now.top))
    else if (now.down < NEAR && to < lines.value.length) fill(draw(from, to + linesIn(NEAR - now.down)))
    else if (now.up < NEAR && from > 0) fill(draw(from - linesIn(NEAR - now.up), to))
    else if (Math.max(now.up, now.down) < TOO_FAR * screen() || !letGo(now)) plan()
  }

  /** Lines that are lower than the first ones leave room for more. Where they change no size, nothing else tells of it. */
  function fill(hasDrawn: boolean) {
    if (hasDrawn) void nextTick(look)
  }

  let forget: (() => void) | undefined
  function plan() {
    forget ??= onIdle(() => {
      forget = undefined
      tidy()
    })
  }
  onUnmounted(() => forget?.())

  /** One small step towards what should stand ready. */
  function tidy() {
    const now = reach()
    if (!now) return
    const { from, to } = drawn.value
    const ahead = AHEAD * screen()
    const hasGrown = (now.down < ahead && draw(from, to + 1)) || (now.up < ahead && draw(from - 1, to))
    if (hasGrown || letGo(now)) plan()
  }

  /**
   * What stays is higher than the screen, also when the whole list has left it: the browser holds on to what it sees
   * whole, and must find a line there, not all that are drawn.
   */
  function letGo({ up, down }: { up: number; down: number }) {
    const far = FAR * screen()
    if (up < far && down < far) return false
    measure()
    const { from, to } = drawn.value
    /** From an edge inwards; a line as high as several screens goes when its end is far away. */
    const spare = (lines: Line<Row>[], reached: number) => {
      if (reached < far) return 0
      let room = Math.min(reached - 2 * AHEAD * screen(), up + down - AHEAD * screen())
      const near = lines.findIndex((line) => (room -= heightOf(line)) < 0)
      return Math.max(0, near)
    }
    const [first, last] = [spare(shown.value, up), spare(shown.value.toReversed(), down)]
    return draw(from + first, to - last)
  }

  // A line that was drawn stays so, whatever came or went above it.
  watch(lines, (all, before) => {
    const { from, to } = drawn.value
    const first = before[from]?.key
    const now = from === 0 ? 0 : all.findIndex(({ key }) => key === first)
    draw(Math.max(0, now), Math.max(0, now) + Math.max(to - from, linesIn(screen())))
  })

  onScrolled(at.scroller, look)
  watch(
    at.body,
    (body, _, done) => {
      if (!body) return
      const sizes = new ResizeObserver(look)
      sizes.observe(body)
      done(() => sizes.disconnect())
    },
    { flush: 'post', immediate: true },
  )
  watch([lines, at.isAway, () => at.place.start, () => at.place.view], look, { flush: 'post' })

  return { drawn, shown, above, below, roomOf }
}
