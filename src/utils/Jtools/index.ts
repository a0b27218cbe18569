import { setClipboard } from '@/runtime/device'
import { hideLoading, showLoading, showToast } from '@/runtime/ui'
import { ignoreUnhandled } from '@/utils/promise'
import { sendShare, type ShareCard } from '../share'
import { trackEvent } from '../tracking'

/** Shares to WeChat with a loading indicator. `eventID` also records a usage event. */
export function Jshare(card: ShareCard, eventID?: string | number, ext?: object) {
  showLoading()
  if (eventID) void trackEvent(eventID, ext)
  return ignoreUnhandled(sendShare(card).finally(hideLoading))
}

export function JsetClipboardData(text: string | null | undefined) {
  if (!text) return
  setClipboard(text).then(
    () => showToast({ title: '复制成功' }),
    () => showToast({ title: '复制失败' }),
  )
}
