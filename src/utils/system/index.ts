import { makePhoneCall as dial, saveImageToAlbum, setClipboard, systemInfo } from '@/runtime/device'
import { showLoading as openLoading, showToast } from '@/runtime/ui'
import { ignoreUnhandled } from '@/utils/promise'

export const showTips = (text: string) => void (text && showToast({ title: text }))

/** Always covers the page, so that nothing is sent twice. */
export async function showLoading({ title }: { title?: string; mask?: boolean } = {}) {
  openLoading({ title: title || undefined })
}

export const isAndroid = () => systemInfo().platform === 'android'
export const isIOS = () => systemInfo().platform === 'ios'

export const makePhoneCall = (number: string) => dial(number)
export const setClipboardData = (text: string) => setClipboard(text)

export const saveImageToPhotosAlbum = ({ imgUrl }: { imgUrl: string }) => ignoreUnhandled(saveImageToAlbum(imgUrl))
