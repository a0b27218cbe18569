import { wait } from '../random'
import { newText, randomOf, type Action } from './action'
import { cars } from './cars'
import { chat } from './chat'
import { customers } from './customers'
import { money } from './money'
import { orders } from './orders'
import { posts } from './posts'
import { trades } from './trades'

const feedback: Action = async (dealer) => {
  await dealer.go('/pages/mine/feedback/feedback')
  await dealer.type('', newText())
  await dealer.tap('功能建议', { ms: 2000 })
  await dealer.tap(/^提 ?交$/, { ms: 2000 })
  await wait(2500)
}

const places = [
  '/pages/management/customer/customer',
  '/pages/management/order/order',
  '/pages/client/xunche/xunche',
  '/pages/client/sourceList/sourceList',
  '/pages/usedcar/usedcarList/usedcarList',
  '/pages/marketing/moment/moment',
  '/pages/mine/collect/collect',
  '/pages/mine/coinRecord/coinRecord',
  '/pages/shop/staffManagement/staffManagement',
  '/pages/marketing/storeActivity/storeActivity',
  '/pages/client/buyCarOrder/buyCarOrder',
  '/pages/management/clue/clue',
  '/pages/main/message/message',
  '/pages/main/workbench/workbench',
]

const wander: Action = async (dealer) => {
  await dealer.go(randomOf(dealer, places) ?? '')
  for (let tap = 0; tap < 8; tap++) {
    const luck = dealer.random()
    if (luck < 0.15) await dealer.back()
    else if (luck < 0.2) await dealer.restart()
    else await dealer.tapAnything(dealer.random())
    await wait(dealer.random() * 1500)
  }
}

export const actions: Record<string, Action> = {
  chat,
  feedback,
  wander,
  ...money,
  ...customers,
  ...posts,
  ...orders,
  ...cars,
  ...trades,
}
