import { isSecondTap } from '@/runtime/ui'

/**
 * Listeners for the keys of the app's own number pad. They react to `pointerdown`, as overlapping thumbs cause only
 * one `click`. Clicks count only if they come from a keyboard or screen reader.
 * @example
 * <button v-on="keyListeners(() => press('1'))">
 */
export const keyListeners = (press: () => void) => ({
  pointerdown: (event: PointerEvent) => void (isSecondTap(event) || press()),
  click: ({ detail }: MouseEvent) => void (detail === 0 && press()),
})
