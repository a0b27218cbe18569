/** Menu of the app's icon on the home screen. */
export const shortcuts = [
  { id: 'computer', title: '报价计算器', path: '/pages/common/computer/computer', icon: 'a-computer' },
  { id: 'source', title: '最新车源', path: '/pages/client/sourceList/sourceList', icon: 'a-car-source' },
  { id: 'findcar', title: '最新寻车', path: '/pages/client/xuncheList/xuncheList', icon: 'a-find-car' },
  { id: 'circle', title: '个人名片', path: '/pages/shop/codeCard/codeCard', icon: 'a-peer-circle' },
].map((shortcut) => ({ ...shortcut, icon: `/static/RYX/Touch/${shortcut.icon}.png` }))
