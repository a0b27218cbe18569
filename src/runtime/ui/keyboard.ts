import { readonly, shallowRef, type ShallowRef } from 'vue'
import { onPhone } from '../device/events'

/** Less than this is a browser's own bar that comes and goes. */
const LEAST = 100

const height = shallowRef(0)
/** How high the phone's keyboard stands, in px; 0 while it is away. */
export const keyboardHeight: Readonly<ShallowRef<number>> = readonly(height)

/** Most browsers lay their keyboard over the page: the screen then ends where the keyboard begins. */
export function followKeyboard(screen: HTMLElement) {
  const view = window.visualViewport
  let told = 0

  function follow() {
    // A page that is enlarged shows less of itself too.
    const covered = view && view.scale <= 1.01 ? Math.round(window.innerHeight - view.height) : 0
    const isCovered = covered >= LEAST
    screen.style.height = view && isCovered ? `${view.height}px` : ''
    screen.style.top = view && isCovered ? `${view.pageTop}px` : ''
    const before = height.value
    height.value = told || (isCovered ? covered : 0)
    if (height.value > before) requestAnimationFrame(showField)
  }

  for (const event of ['focus', 'input', 'blur']) screen.addEventListener(event, holdHeight, true)
  view?.addEventListener('resize', follow)
  // An iPhone doesn't always tell when its keyboard has gone.
  screen.addEventListener('focusout', () => setTimeout(follow, 300))
  view?.addEventListener('scroll', follow)
  onPhone('keyboard', (keyboard) => {
    told = keyboard.height
    follow()
  })
}

/** A field that grows with its text is measured at its least height: the page would fall back to its top at every sign. */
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
