import { setClipboard, systemInfo } from '@/runtime/device'
import { hideLoading, showLoading, showToast } from '@/runtime/ui'
import { quiet } from '@/utils/settle'
import { sendShare, type ShareCard } from '../share'
import { leaveTrace } from '../trace'

export { JCheckFormHistory, JSetFormHistory } from './drafts'
export * from './texts'

/** Shares to WeChat under the loading indicator; with an id, the share also leaves a usage trace. */
export function Jshare(card: ShareCard, eventID?: string | number, ext?: object) {
  showLoading()
  if (eventID) void leaveTrace(eventID, ext)
  return quiet(sendShare(card).finally(hideLoading))
}

export function JsetClipboardData(text: string | null | undefined) {
  if (!text) return
  setClipboard(text).then(
    () => showToast({ title: '复制成功' }),
    () => showToast({ title: '复制失败' }),
  )
}

const NAVIGATION_BAR = 44

/** Where a page's content begins below a bar that the page draws itself. Use `<page-frame>`, which knows its bar. */
export const Jtop = () => `${systemInfo().statusBarHeight + NAVIGATION_BAR}px`

let waiting: ReturnType<typeof setTimeout> | undefined

/** For search fields: runs once the typing pauses. There is one timer for the whole app. Use `usePage().pause(500)`. */
export function Jdebounce(run: () => void) {
  clearTimeout(waiting)
  waiting = setTimeout(run, 500)
}

/** First and last second of a calendar month, in milliseconds; nothing for what is no month.. */
export function JgetMonthBeginEnd(year: number | string, month: number | string) {
  const [fullYear, number] = [Math.trunc(Number(year)), Math.trunc(Number(month))]
  if (!fullYear || !number) return undefined
  const begin = new Date(fullYear, number - 1, 1).getTime()
  return { begin, end: new Date(fullYear, number, 1).getTime() - 1000 }
}
