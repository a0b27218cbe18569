import { dealerTabs, providerTabs } from '@/config/tabs'
import { isProvider, type AccountRecord } from '@/model/account'
import { setTabBarItem } from '@/runtime/pages'

/** Shows the tabs for the account's type of store. */
export function arrangeTabs(account: AccountRecord | null) {
  const tabs = isProvider(account) ? providerTabs : dealerTabs
  tabs.forEach((tab, index) => setTabBarItem(index, tab))
}
