import { topPage } from '@/runtime/pages'
import { withBusyButton, showModal, showToast } from '@/runtime/ui'
import { session } from './session'
import { jumpToPage, type PageAddress } from './url'

const UNDER_REVIEW = 0
const REFUSED = 2

async function offerCorrection(title: string, reason: string | undefined, url: PageAddress) {
  const answer = await showModal({ title, content: reason, confirmText: '重新提交' })
  if (answer === 'confirm') void jumpToPage({ url, data: { phone: session.account()?.phone } })
}

let requestId = 0

/**
 * Runs an action unless the user's papers are under review or were rejected. In that case, a message says so. If the
 * account fails to reload, its last known state counts.
 *
 * @example
 * ifVerified(publish)
 */
export async function ifVerified(run: () => unknown): Promise<void> {
  const id = ++requestId
  const page = topPage()
  const answer = await withBusyButton(session.reload())
  // On a slow connection, only the last tap continues, and only on its own page.
  if (id !== requestId || topPage()?.id !== page?.id) return
  const account = session.account()
  if ('failed' in answer && !account?.id) return showToast({ title: answer.failed })
  const { info, shop } = account ?? {}
  if (info?.op_idcard_status === REFUSED) {
    const page = '/pages/login/edit-realname/edit-realname'
    return void offerCorrection('身份认证未通过', info.op_idcard_bohui_reason, page)
  }
  if (shop?.renzheng_status === REFUSED) {
    const page = '/pages/login/edit-company/edit-company'
    return void offerCorrection('企业认证未通过', shop.renzheng_bohui_reason, page)
  }
  if (info?.op_idcard_status === UNDER_REVIEW || shop?.renzheng_status === UNDER_REVIEW) {
    return showToast({ title: '资料审核中，请留意通知短信', duration: 2000 })
  }
  await run()
}
