import { config } from '@/config'
import { shareServices } from '@/runtime/device'
import { showAlert } from '@/runtime/ui'
import { ignoreUnhandled } from '@/utils/promise'
import { session } from '../session'
import { sendShare, type ShareCard } from '../share'

type ShareOptions = Omit<ShareCard, 'href' | 'compress' | 'mediaUrl'> & { url?: string; yasuo?: boolean }

/** Shares to WeChat, by default as a card of the app itself. */
export const share = ({
  url = '',
  title = '沐弗车商',
  summary = '沐弗车商',
  imageUrl = config.LOGO_URL,
  yasuo,
  ...card
}: ShareOptions) => ignoreUnhandled(sendShare({ ...card, href: url, title, summary, imageUrl, compress: yasuo }))

export async function openCustomerServiceChat() {
  const services = await shareServices().catch(() => undefined)
  if (!services) return
  const [wechat] = services
  if (!wechat) return void showAlert('当前环境不支持微信操作!')
  const url = session.settings().customer_service_link ?? ''
  await wechat.openCustomerServiceChat({ corpid: config.CORP_ID, url }).catch(() => {})
}
