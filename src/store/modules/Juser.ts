import { defineStore } from 'pinia'
import { computed, customRef, ref, shallowRef } from 'vue'
import { ownAccount } from '@/calls/auth'
import { unreadTotal } from '@/calls/workbench'
import { dealerTabs } from '@/config/tabs'
import { accountFrom, isBoss, isDealer, isProvider, type AccountRecord } from '@/model/account'
import type { CustomerSource } from '@/model/customer'
import { dealerNotices, providerNotices } from '@/model/settings'
import type { Answer } from '@/runtime/answer'
import { storage } from '@/runtime/device'
import { hideTabBarRedDot, relaunch, removeTabBarBadge, setTabBarBadge, showTabBarRedDot } from '@/runtime/pages'
import { isRecord } from '@/utils/record'
import { sameSession } from '@/utils/session'
import { loadNotices } from '../notices'
import { oncePerTick } from '../oncePerTick'
import { clearPreviousUser } from '../previousUser'
import { requestIdentityPapers, showEarnedPoints } from '../reminders'
import { signOut, type SignOutOptions } from '../signOut'
import { arrangeTabs } from '../tabs'

const HOME = '/pages/main/message/message'
const WORKBENCH_TAB = 1

const isSource = (value: unknown): value is CustomerSource => isRecord(value) && 'id' in value

const clearTab = (index: number) => {
  removeTabBarBadge(index)
  hideTabBarRedDot(index)
}

/** The signed-in account. Values with a copy in storage survive a restart. */
export const useJuser = defineStore('Juser', () => {
  /** Only in storage, where `request` reads it. */
  const Jtoken = customRef<string>((track, trigger) => ({
    get() {
      track()
      return storage.text('Jtoken')
    },
    set(token) {
      storage.set('Jtoken', token)
      trigger()
    },
  }))
  // One of the two may be missing if the storage was full.
  const JisLogin = ref(storage.get('JisLogin') === true && Jtoken.value !== '')
  const JuserInfo = shallowRef(accountFrom(storage.get('JuserInfo')))
  const JauthIDS = computed(() => JuserInfo.value?.auth?.auth_ids ?? [])
  const JdepartmentIDS = computed(() => JuserInfo.value?.auth?.department_ids ?? [])
  const JisShopBoss = computed(() => isBoss(JuserInfo.value))
  const storedSources = () => storage.list('customerSourceHistoryList').filter(isSource)
  const customerSourceHistoryList = ref(storedSources())

  const setJtoken = (token: string) => void (Jtoken.value = token)

  function setJisLogin(signedIn: boolean) {
    JisLogin.value = signedIn
    storage.set('JisLogin', signedIn)
  }

  function setAccount(account: AccountRecord | null) {
    JuserInfo.value = account
    storage.set('JuserInfo', account ?? {})
    storage.set('JauthIDS', JauthIDS.value)
    storage.set('JisShopBoss', JisShopBoss.value)
  }

  function setJlogOut() {
    setJisLogin(false)
    setJtoken('')
    setAccount(null)
    dealerTabs.forEach((_tab, index) => clearTab(index))
  }

  /** The new user's notification settings still have to be loaded. */
  let areNoticesDue = false

  let lastRequest = 0
  let answeredRequest = 0

  const JupdateUserInfo = oncePerTick(async (): Promise<Answer<AccountRecord>> => {
    const same = sameSession()
    const request = ++lastRequest
    const answer = await ownAccount()
    if ('failed' in answer) return answer
    const account = answer.data
    if (!account || !same()) return { failed: '' }
    // Responses can arrive out of order.
    if (request < answeredRequest) return { data: JuserInfo.value ?? account }
    answeredRequest = request
    // The account has moved to another store: close the pages of the old one. Their drafts are kept for it.
    const before = JuserInfo.value
    if (before?.id === account.id && before?.shop_id !== account.shop_id) void relaunch(HOME).catch(() => {})
    if (clearPreviousUser(account)) areNoticesDue = true
    customerSourceHistoryList.value = storedSources()
    setAccount(account)
    storage.set('accountID', account.id)
    setJisLogin(true)
    arrangeTabs(account)
    // Providers have another tab in this place.
    if (!isDealer(account)) clearTab(WORKBENCH_TAB)
    JupdateNotice()
    if (areNoticesDue) void loadNotices().then((came) => (areNoticesDue = !came))
    if (!account.info && JisShopBoss.value) requestIdentityPapers()
    else showEarnedPoints(account)
    return { data: account }
  })

  /** Sets the defaults once, so that the user's own settings aren't overwritten. */
  function JupdateNotice() {
    if (storage.list('settingNotList').length > 0) return
    storage.set('settingNotList', isProvider(JuserInfo.value) ? providerNotices : dealerNotices)
  }

  async function JlogOut(options?: SignOutOptions) {
    if (JisLogin.value) await signOut(setJlogOut, options)
  }

  /** Shows the number of pending items on the workbench tab, or a dot if something is merely new. */
  const vuexApi_getIndexNumCount = oncePerTick(async () => {
    const same = sameSession()
    const answer = await unreadTotal()
    if ('failed' in answer || !same()) return
    const { sum, sign } = answer.data
    if (isDealer(JuserInfo.value) && sum > 0) setTabBarBadge(WORKBENCH_TAB, String(sum))
    else if (isDealer(JuserInfo.value) && sign > 0) showTabBarRedDot(WORKBENCH_TAB)
    else clearTab(WORKBENCH_TAB)
  })

  function updateCustomerSourceHistoryList(source: CustomerSource) {
    const others = customerSourceHistoryList.value.filter(({ id }) => String(id) !== String(source.id))
    customerSourceHistoryList.value = [source, ...others]
    storage.set('customerSourceHistoryList', customerSourceHistoryList.value)
  }

  return {
    JisLogin,
    Jtoken,
    JuserInfo,
    JauthIDS,
    JisShopBoss,
    customerSourceHistoryList,
    setJtoken,
    setJisLogin,
    setJlogOut,
    JupdateUserInfo,
    JlogOut,
    vuexApi_getIndexNumCount,
    updateCustomerSourceHistoryList,
    // No page of the app uses these: their names are kept for other programs.
    JdepartmentIDS,
    JupdateNotice,
  }
})
