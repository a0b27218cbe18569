import { readonly, shallowRef, type ShallowRef } from 'vue'
import { onPhone } from '../device/events'

/** Anything lower, in px, is a bar of the browser, not a keyboard. */
const MIN_HEIGHT = 100

const height = shallowRef(0)
/** Height of the phone's keyboard in px; 0 while it is closed. */
export const keyboardHeight: Readonly<ShallowRef<number>> = readonly(height)

/** Most browsers put their keyboard over the page. This ends the app's screen where the keyboard begins. */
export function followKeyboard(screen: HTMLElement) {
  const view = window.visualViewport
  let reportedHeight = 0

  function follow() {
    // Zooming makes the visible part smaller, too.
    const covered = view && view.scale <= 1.01 ? Math.round(window.innerHeight - view.height) : 0
    const isCovered = covered >= MIN_HEIGHT
    screen.style.height = view && isCovered ? `${view.height}px` : ''
    screen.style.top = view && isCovered ? `${view.pageTop}px` : ''
    const before = height.value
    height.value = reportedHeight || (isCovered ? covered : 0)
    if (height.value > before) requestAnimationFrame(showField)
  }

  for (const event of ['focus', 'input', 'blur']) screen.addEventListener(event, holdHeight, true)
  view?.addEventListener('resize', follow)
  // iPhones don't always report that the keyboard has closed.
  screen.addEventListener('focusout', () => setTimeout(follow, 300))
  view?.addEventListener('scroll', follow)
  onPhone('keyboard', (keyboard) => {
    reportedHeight = keyboard.height
    follow()
  })
}

/**
 * A growing text field shrinks for a moment while it is measured. This keeps its height, or the page would jump to
 * its top at every character.
 */
function holdHeight({ target }: Event) {
  const field = target instanceof HTMLTextAreaElement && target.closest<HTMLElement>('.van-field__body')
  if (!field) return
  field.style.minHeight = `${field.offsetHeight}px`
  setTimeout(() => (field.style.minHeight = ''))
}

function showField() {
  const field = document.activeElement
  if (field instanceof HTMLElement && field !== document.body) field.scrollIntoView({ block: 'nearest' })
}
