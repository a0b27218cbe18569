import { lastTap } from '../pages/last-tap'
import { coverPage } from './feedback'

const BUSY = 'aria-busy'
/** Delays of the loading indicator, in ms: with and without a control that looks pressed. */
const LONG = 2000
const SOON = 600

/**
 * Busy state of a tapped control, for calls that a page waits for before it opens: `await withBusyButton(ask())` keeps the row or
 * button pressed until the answer is there. Meanwhile `taps` drops other taps on it.
 */
export async function withBusyButton<Of>(work: Promise<Of>): Promise<Of> {
  const held = lastTap.isNow ? lastTap.control : undefined
  held?.setAttribute(BUSY, 'true')
  let uncover = () => {}
  const soon = setTimeout(() => held?.isConnected || (uncover = coverPage()), SOON)
  const late = setTimeout(() => {
    uncover()
    uncover = coverPage()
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
