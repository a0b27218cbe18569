import { fail, ok, type Area } from '../../calls'
import { defineState } from '../../state'

/** Accounts that have verified their phone, and may bind Alipay now. */
const verifiedOf = defineState(() => new Set<number>())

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
    const error = world.smsCodeError(account.phone, 'alipay', body.text('code'))
    if (error) return fail(error)
    verifiedOf(world).add(account.id)
    return ok(null, '验证成功')
  })

  app.get('shop/alipayAuthInfoStr', ({ account }) =>
    verifiedOf(world).has(account.id) ? ok({ authInfoStr: `target_id=${account.id}` }) : fail('请先验证手机'),
  )

  app.post('shop/bindAlipay', ({ account, body }) => {
    const store = world.ownStore(account)
    if (!store) return fail('只有店总可以绑定支付宝')
    if (!body.text('authCode')) return fail('支付宝授权失败，请重试')
    if (!verifiedOf(world).delete(account.id)) return fail('请先验证手机')
    world.clearSmsCode(account.phone, 'alipay')
    store.alipay = { nick_name: account.name, alipay_user_id: `2088${account.phone}` }
    return ok(null, '绑定成功')
  })

  app.post('shop/alipayUnbound', ({ account }) => {
    const store = world.ownStore(account)
    if (!store) return fail('只有店总可以解除绑定')
    if (!store.alipay) return fail('还没有绑定支付宝')
    store.alipay = null
    return ok(null, '解绑成功')
  })
}
