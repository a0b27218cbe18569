import { isSecondTap } from '@/runtime/ui'

/**
 * For the keys of a keyboard that the app draws itself: `<button v-on="keyed(() => press('1'))">`. A click comes for the
 * first finger alone, and thumbs overlap. A keyboard or a screen reader only clicks.
 */
export const keyed = (press: () => void) => ({
  pointerdown: (event: PointerEvent) => void (isSecondTap(event) || press()),
  click: ({ detail }: MouseEvent) => void (detail === 0 && press()),
})
