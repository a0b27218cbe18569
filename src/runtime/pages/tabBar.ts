import { reactive } from 'vue'

export interface TabItem {
  text: string
  pagePath: string
  iconPath: string
  selectedIconPath: string
  visible: boolean
  /** Number or short text on the icon's corner. */
  badge: string
  dot: boolean
}

export const tabBar: { items: TabItem[]; middleIcon: string } = reactive({ items: [], middleIcon: '' })

let middleTapped: () => void = () => {}

export function setTabBar(items: Omit<TabItem, 'badge' | 'dot'>[], middleIcon: string) {
  tabBar.items = items.map((item) => ({ ...item, badge: '', dot: false }))
  tabBar.middleIcon = middleIcon
}

const change = (index: number, to: Partial<TabItem>) => {
  const item = tabBar.items[index]
  if (item) Object.assign(item, to)
}

export const setTabBarItem = (index: number, item: Partial<Omit<TabItem, 'badge' | 'dot'>>) => change(index, item)
export const setTabBarBadge = (index: number, text: string) => change(index, { badge: text, dot: false })
export const removeTabBarBadge = (index: number) => change(index, { badge: '' })
export const showTabBarRedDot = (index: number) => change(index, { dot: true, badge: '' })
export const hideTabBarRedDot = (index: number) => change(index, { dot: false })

export const onMiddleButton = (run: () => void) => (middleTapped = run)
export const tapMiddleButton = () => middleTapped()
