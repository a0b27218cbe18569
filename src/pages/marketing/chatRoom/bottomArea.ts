import { computed, nextTick, shallowRef, watch, type Ref } from 'vue'
import { storage } from '@/runtime/device'
import { throttle, usePage } from '@/runtime/pages'
import { keyboardHeight as keyboard } from '@/runtime/ui'
import { isAndroid } from '@/utils/system'
import { emojiOf } from './emoji'

export type Panel = 'emoji' | 'tools' | 'phrases'

/** Height of the panels in px, until that of the keyboard is known. */
const DEFAULT_HEIGHT = 260
const KEY = 'keyboardHeight'
/** Milliseconds to wait for the on-screen keyboard. It never appears on phones with a hardware keyboard. */
const MAX_KEYBOARD_DELAY = 600

/**
 * The area below the input: the keyboard, one of the panels, or nothing. The page ends where the keyboard begins, so
 * a panel gets the height that the keyboard leaves free. The input doesn't move when one replaces the other.
 */
export function useBottomArea(input: Readonly<Ref<HTMLElement | null>>, showNewest: () => void) {
  const page = usePage()
  const measured = Number(storage.get(KEY)) || 0
  const keyboardHeight = shallowRef(measured || DEFAULT_HEIGHT)
  const keyboardHeightFlg = shallowRef(false)
  const textareaFocusFlg = shallowRef(false)
  const currentFun = shallowRef<Panel>('emoji')
  const isVoice = shallowRef(false)
  const emojiList = shallowRef<string[]>([])
  /** The toggle that takes the focus from the input. */
  let clickEvent: Panel | '' = ''
  /** The panel stays open until the keyboard has replaced it. */
  const isWaiting = shallowRef(false)

  const height = computed(() => {
    if (!keyboardHeightFlg.value || (textareaFocusFlg.value && !isWaiting.value)) return 0
    return Math.max(0, keyboardHeight.value - keyboard.value)
  })

  const focus = () => input.value?.focus({ preventScroll: true })
  const blur = () => input.value?.blur()

  function focused() {
    if (keyboardHeightFlg.value && !textareaFocusFlg.value) {
      isWaiting.value = true
      page.after(MAX_KEYBOARD_DELAY, () => (isWaiting.value = false))
    }
    textareaFocusFlg.value = keyboardHeightFlg.value = true
    showNewest()
  }

  function blurred() {
    if (!clickEvent) keyboardHeightFlg.value = false
    clickEvent = ''
    textareaFocusFlg.value = isWaiting.value = false
  }

  function toggle(panel: Panel) {
    if (emojiList.value.length === 0) emojiList.value = emojiOf()
    if (textareaFocusFlg.value) {
      clickEvent = panel
      blur()
      keyboardHeightFlg.value = true
    } else {
      keyboardHeightFlg.value = panel !== currentFun.value || !keyboardHeightFlg.value
    }
    currentFun.value = panel
    if (keyboardHeightFlg.value) isVoice.value = false
    showNewest()
  }

  function close() {
    keyboardHeightFlg.value = false
    blur()
  }

  const toggleVoice = throttle(() => {
    clickEvent = ''
    const wasTyping = textareaFocusFlg.value
    const wasOpen = keyboardHeightFlg.value
    if (wasTyping || wasOpen) close()
    if (wasTyping) page.after(60, () => (isVoice.value = true))
    else if (wasOpen || !isVoice.value) isVoice.value = true
    else {
      isVoice.value = false
      page.after(60, focus)
    }
  }, 300)

  watch(keyboard, (now, before) => {
    if (!page.visible.value) return
    if (now > 0) {
      storage.set(KEY, now)
      keyboardHeight.value = now
      isWaiting.value = false
    } else if (before > 0) {
      showNewest()
      // The back key hides the keyboard, but leaves the focus in the input.
      if (isAndroid()) blur()
    }
  })

  // The first visit opens the keyboard to measure its height, unless a panel is already open.
  const focusFirst = () => keyboardHeightFlg.value || isVoice.value || focus()
  page.onReady(() => {
    if (!measured) void nextTick(() => page.after(60, focusFirst))
  })

  return {
    height,
    currentFun,
    isVoice,
    emojiList,
    isOpen: keyboardHeightFlg,
    textareaFocusFlg,
    focused,
    blurred,
    toggle,
    toggleVoice,
    close,
  }
}
