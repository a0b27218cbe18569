import { isDealer, type AccountRecord } from '@/model/account'
import { storage } from '@/runtime/device'
import { hideOverlay, pageStack, pushPage, showOverlay } from '@/runtime/pages'
import { showTips } from '@/utils'
import { sameSession } from '@/utils/session'

const IDENTITY_PAGE = '/pages/login/identityAuth/identityAuth'

let identityAsked = false
const identityOpen = () => pageStack().some(({ route }) => route === IDENTITY_PAGE)

/** The account is read anew at each return to the app, also from the camera: a form in use must not be covered. */
export function askForIdentity() {
  if (identityAsked || identityOpen()) return
  const same = sameSession()
  identityAsked = true
  showTips('请上传身份信息')
  setTimeout(() => {
    identityAsked = false
    if (same() && !identityOpen()) pushPage(IDENTITY_PAGE).catch(() => {})
  }, 1500)
}

let celebration: ReturnType<typeof setTimeout> | undefined

/** Lets a dealer know of newly earned points. */
export function tellOfPoints(account: AccountRecord) {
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
