import { cover } from './feedback'

const TAPPED = 'button, a, .press, [role="button"]'
const BUSY = 'aria-busy'
/** So long a pressed thing speaks for itself; what nobody sees pressed needs a word sooner. */
const LONG = 2000
const SOON = 600

/** What the tap that is being answered has hit. */
let tapped: Element | undefined

document.addEventListener(
  'click',
  (event) => {
    const hit = event.target instanceof Element ? event.target.closest(TAPPED) : undefined
    if (hit?.getAttribute(BUSY) === 'true') {
      event.preventDefault()
      return event.stopImmediatePropagation()
    }
    tapped = hit ?? undefined
    setTimeout(() => (tapped = undefined))
  },
  { capture: true },
)

/**
 * Busy state of a tapped thing: where the server is asked before a page opens, `await pressed(ask())` keeps the row or
 * button under the finger pressed until the answer is there, and drops a second tap on it.
 */
export async function pressed<Of>(work: Promise<Of>): Promise<Of> {
  const held = tapped
  held?.setAttribute(BUSY, 'true')
  let uncover = () => {}
  const soon = setTimeout(() => held?.isConnected || (uncover = cover()), SOON)
  const late = setTimeout(() => {
    uncover()
    uncover = cover()
  }, LONG)
  try {
    return await work
  } finally {
    held?.removeAttribute(BUSY)
    clearTimeout(soon)
    clearTimeout(late)
    uncover()
  }
}
