import { apps } from '@/runtime/device'
import { setClipboardData } from './system'

/** WeChat can't be told whom to look for: the number is copied, and pasted there. */
export function seekInWechat(number: string) {
  setClipboardData(number).catch(() => {})
  apps.open('weixin://').catch(() => {})
}
