import { makePhoneCall as dial, saveImageToAlbum, setClipboard, systemInfo } from '@/runtime/device'
import { ignoreUnhandled } from '@/utils/promise'

export const isAndroid = () => systemInfo().platform === 'android'
export const isIOS = () => systemInfo().platform === 'ios'

export const makePhoneCall = (number: string) => dial(number)
export const setClipboardData = (text: string) => setClipboard(text)

export const saveImageToPhotosAlbum = ({ imgUrl }: { imgUrl: string }) => ignoreUnhandled(saveImageToAlbum(imgUrl))
