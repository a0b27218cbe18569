import { apps } from '@/runtime/device'
import { setClipboardData } from './system'

/** WeChat can't be opened with a search. So the number is copied, and the user pastes it there. */
export function seekInWechat(number: string) {
  setClipboardData(number).catch(() => {})
  apps.open('weixin://').catch(() => {})
}
