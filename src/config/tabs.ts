const icons = (name: string) => ({
  iconPath: `/static/tabbar/${name}.png`,
  selectedIconPath: `/static/tabbar/${name}-a.png`,
})

const item = (text: string, pagePath: string, icon: string, visible = true) => ({
  text,
  pagePath,
  visible,
  ...icons(icon),
})

const message = item('消息', '/pages/main/message/message', 'message')
const mine = item('我的', '/pages/main/mine/mine', 'mine')

export const dealerTabs = [
  message,
  item('工作台', '/pages/main/workbench/workbench', 'workbench'),
  item('车源', '/pages/main/home/home', 'homepage'),
  mine,
]

export const providerTabs = [
  item('首页', '/pages/main/home/home', 'homepage'),
  item('车源', '/pages/main/source/source', 'workbench'),
  message,
  mine,
]

/** The hidden item makes its page a tab page, so that a provider's bar can show it. */
export const firstTabs = [...dealerTabs, item('门店', '/pages/main/source/source', 'workbench', false)]

export const middleButton = '/static/tabbar/min-button.png'
