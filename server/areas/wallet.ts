import { ok, refuse, type Answer, type Area, type SignedCall } from '../calls'

/** The store's money, its coins and the Alipay account that withdrawals go to. */
export const wallet: Area = (app, world) => {
  app.get('/apishop/finance/finance', ({ account }) => {
    const balance = (world.store(account.shop_id)?.balance ?? 0).toFixed(2)
    return ok({ balance, canWithDrw: balance, freeze: '0.00' })
  })

  app.get('/apishop/shop/alipayInfo', ({ account }) => {
    const bound = world.store(account.shop_id)?.alipay
    return ok({ is_bind: bound ? 1 : 0, nick_name: '', alipay_user_id: '', ...bound })
  })

  app.post('/apishop/shop/bindAlipay', ({ account, body }) => {
    const store = world.ownStore(account)
    if (!store) return refuse('只有店总可以绑定支付宝')
    if (!body.text('authCode')) return refuse('支付宝授权失败，请重试')
    store.alipay = { nick_name: account.name, alipay_user_id: `2088${account.phone}` }
    return ok(null, '绑定成功')
  })

  app.post('/apishop/shop/alipayUnbound', ({ account }) => {
    const store = world.ownStore(account)
    if (!store) return refuse('只有店总可以解除绑定')
    if (!store.alipay) return refuse('还没有绑定支付宝')
    store.alipay = null
    return ok(null, '解绑成功')
  })

  // Here the app looks at `data` being 1, and for the reason at `msg`.
  const reward = ({ account, body }: SignedCall): Answer & { msg: string } => {
    const no = (msg: string) => ({ ...refuse(msg, 1, 0), msg })
    const store = world.store(account.shop_id)
    const coins = body.number('coin_count')
    if (!store || !body.text('user_id')) return no('奖励对象不存在')
    if (!Number.isInteger(coins) || coins <= 0) return no('请选择奖励金额')
    if (coins > store.shopcoin) return no('当前可用金币不足')
    store.shopcoin -= coins
    return { ...ok(1, '奖励成功'), msg: '奖励成功' }
  }
  app.post('/apishop/coinsystem/coin_to_user', reward)
  app.post('/apishop/coinsystem/coin_to_user_xiansuo', reward)
  app.post('/apishop/coinsystem/coin_to_user_ershouche', reward)
}
