import { ok, refuse, type Area } from '../../calls'
import { part } from '../../part'

/** Accounts that have verified their phone, and may bind Alipay now. */
const provenOf = part(() => new Set<number>())

/** The Alipay account that a store's withdrawals go to. */
export const calls: Area = (app, world) => {
  app.get('shop/alipayInfo', ({ account }) => {
    const bound = world.store(account.shop_id)?.alipay
    return ok({ is_bind: bound ? 1 : 0, nick_name: '', alipay_user_id: '', ...bound })
  })

  app.post('shop/verifyPhoneSms', ({ account }) => {
    world.sendSms(account.phone, 'alipay')
    return ok(null, '验证码已发送')
  })

  app.post('shop/verifyPhone', ({ account, body }) => {
    const fault = world.smsFault(account.phone, 'alipay', body.text('code'))
    if (fault) return refuse(fault)
    provenOf(world).add(account.id)
    return ok(null, '验证成功')
  })

  app.get('shop/alipayAuthInfoStr', ({ account }) =>
    provenOf(world).has(account.id) ? ok({ authInfoStr: `target_id=${account.id}` }) : refuse('请先验证手机'),
  )

  app.post('shop/bindAlipay', ({ account, body }) => {
    const store = world.ownStore(account)
    if (!store) return refuse('只有店总可以绑定支付宝')
    if (!body.text('authCode')) return refuse('支付宝授权失败，请重试')
    if (!provenOf(world).delete(account.id)) return refuse('请先验证手机')
    world.useSms(account.phone, 'alipay')
    store.alipay = { nick_name: account.name, alipay_user_id: `2088${account.phone}` }
    return ok(null, '绑定成功')
  })

  app.post('shop/alipayUnbound', ({ account }) => {
    const store = world.ownStore(account)
    if (!store) return refuse('只有店总可以解除绑定')
    if (!store.alipay) return refuse('还没有绑定支付宝')
    store.alipay = null
    return ok(null, '解绑成功')
  })
}
