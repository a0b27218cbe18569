import { isDealer, type AccountRecord } from '@/model/account'
import { launch, storage } from '@/runtime/device'
import { hideOverlay, pageStack, pushPage, showOverlay } from '@/runtime/pages'
import { sameSession } from '@/utils/session'
import { showTips } from '@/utils/system'

const IDENTITY_PAGE = '/pages/login/identityAuth/identityAuth'

/** Token of the session that was asked since the app came to the foreground. */
let asked = ''
launch.onShow(() => void (asked = ''))
const identityOpen = () => pageStack().some(({ route }) => route === IDENTITY_PAGE)

/**
 * Opens the page for identity papers, once each time the app comes to the foreground. Not if it is open: the user may
 * be returning from its camera.
 */
export function requestIdentityPapers() {
  const token = storage.text('Jtoken')
  if (asked === token) return
  asked = token
  if (identityOpen()) return
  const same = sameSession()
  showTips('请上传身份信息')
  setTimeout(() => {
    if (same() && !identityOpen()) pushPage(IDENTITY_PAGE).catch(() => {})
  }, 1500)
}

let celebration: ReturnType<typeof setTimeout> | undefined

export function showEarnedPoints(account: AccountRecord) {
  const tip = account.scoreTip
  if (!isDealer(account) || !tip?.identity || !(Number(tip.score) > 0)) return
  if (storage.get('rewardPoints') === true) {
    hideOverlay('rewardPoints')
    storage.set('rewardPoints', false)
  }
  const same = sameSession()
  clearTimeout(celebration)
  celebration = setTimeout(() => {
    if (!same()) return
    showOverlay('rewardPoints')
    storage.set('rewardPoints', true)
  }, 1000)
}
