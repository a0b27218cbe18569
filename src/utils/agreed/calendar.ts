import { explainRefusal, permission } from '@/runtime/device'
import { GRANTED, refusedAfter, neverSettles } from '../auth/refusal'
import { isIOS } from '../system'

const explainCalendar = () => void explainRefusal('calendar')

/** Resolves if the app may write to the calendar. */
export async function checkCalendar(): Promise<void> {
  const isGranted = isIOS()
    ? await permission.isGranted('calendar')
    : (await permission.request('android.permission.WRITE_CALENDAR').catch(refusedAfter(explainCalendar))) === GRANTED
  if (isGranted) return
  explainCalendar()
  return neverSettles()
}
