import { followArrow, setTabStops } from './arrows'

/** Elements that can be tapped without being buttons. The keyboard can press them, too. */
const ROLES = '[role=link], [role=button], [role=switch], [role=checkbox], [role=radio], [role=gridcell]'
const CONTROLS = `:is(${ROLES}):not(button, a, input)`
const DIALOGS = '[role=dialog]:not([aria-modal=false])'

/** Elements below the topmost popup, inert while the keyboard is used. */
let inertElements: HTMLElement[] = []

export function releaseFocus() {
  for (const element of inertElements) element.inert = false
  inertElements = []
}

/** Popups of the app are above those of a page, newer ones above older ones. */
function height(dialog: Element): number {
  const order = Number(getComputedStyle(dialog).zIndex) || 0
  return dialog.closest('.page') ? order : order + 1e6
}

const topDialog = () =>
  [...document.querySelectorAll(DIALOGS)]
    .filter((dialog) => dialog.getClientRects().length > 0 && !dialog.closest('.page.hidden'))
    .sort((a, b) => height(b) - height(a))[0]

/** Keeps the focus in the topmost popup. Only called for Tab: making the page inert takes as long as rendering it. */
function trapFocus() {
  releaseFocus()
  for (let inside = topDialog(); inside && inside.id !== 'app'; inside = inside.parentElement ?? undefined)
    for (const beside of inside.parentElement?.children ?? [])
      if (
        beside instanceof HTMLElement &&
        beside !== inside &&
        !beside.inert &&
        !beside.matches('.van-overlay, [role=status]')
      ) {
        beside.inert = true
        inertElements.push(beside)
      }
}

const SCROLL_KEYS = [' ', 'PageUp', 'PageDown', 'Home', 'End', 'ArrowUp', 'ArrowDown']

/**
 * Browsers scroll what is around the focus. When a page opens, its heading has the focus, which may be in the title bar
 * above the content.
 */
function focusContent() {
  const content = document.querySelector<HTMLElement>('.page:not(.hidden) > .scroller')
  if (!content) return
  content.tabIndex = -1
  content.focus({ preventScroll: true })
}

const root = document.documentElement
document.addEventListener('pointerdown', () => root.removeAttribute('data-keys'), { capture: true, passive: true })
document.addEventListener('keydown', (event) => {
  const { key, target } = event
  if (key === 'Tab') {
    root.setAttribute('data-keys', '')
    trapFocus()
    setTabStops()
  }
  if (target instanceof HTMLElement && followArrow(key, target)) event.preventDefault()
  if (SCROLL_KEYS.includes(key) && target instanceof Element && target.matches('.native-bar h1')) focusContent()
  if ((key !== 'Enter' && key !== ' ') || !(target instanceof HTMLElement) || !target.matches(CONTROLS)) return
  event.preventDefault()
  if (!event.repeat) target.click()
})
