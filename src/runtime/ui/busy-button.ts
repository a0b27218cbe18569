import { lastTap } from '../pages/last-tap'
import { coverPage } from './feedback'

const BUSY = 'aria-busy'
/** Delays of the loading indicator, in ms: with and without a control that looks pressed. */
const DELAY = 2000
const SHORT_DELAY = 600

/**
 * Keeps the tapped row or button pressed until a call has ended, such as one that a page needs before it opens. Until
 * then, `taps` drops other taps on it.
 *
 * @example
 * const answer = await withBusyButton(call())
 */
export async function withBusyButton<Of>(work: Promise<Of>): Promise<Of> {
  const control = lastTap.isNow ? lastTap.control : undefined
  control?.setAttribute(BUSY, 'true')
  let uncover = () => {}
  const withoutControl = setTimeout(() => control?.isConnected || (uncover = coverPage()), SHORT_DELAY)
  const always = setTimeout(() => {
    uncover()
    uncover = coverPage()
  }, DELAY)
  try {
    return await work
  } finally {
    control?.removeAttribute(BUSY)
    clearTimeout(withoutControl)
    clearTimeout(always)
    uncover()
  }
}
