import { fail, ok, type Area } from '../../calls'
import { isMobile, mobile, passwordError } from '../../checks'
import { hashPassword, verifyPassword } from '../../password'
import { newAccount } from '../../people'
import type { Account, Store } from '../../records'
import type { SmsPurpose } from '../../world'
import { positionOf } from '../subAccount/positions'
import { joinRequestsOf } from './joining'

const NOT_REGISTERED = 10005
const NO_STORE = 9990
const ASKED_TO_JOIN = 9991
const JOIN_REFUSED = 9992

export const calls: Area = (app, world) => {
  const sendCode = (path: string, purpose: SmsPurpose, check: (account: Account | undefined) => string | undefined) =>
    app.open.post(path, ({ body }) => {
      const phone = mobile(body.text('phone'))
      if (!isMobile(phone)) return fail('请输入正确的手机号码')
      const error = check(world.account(phone))
      if (error) return fail(error)
      world.sendSms(phone, purpose)
      return ok(null, '验证码已发送')
    })

  sendCode('auth/loginSms', 'login', () => undefined)
  sendCode('auth/registerSms', 'register', (known) => known && '该手机号已注册，请直接登录')
  sendCode('auth/resetSms', 'reset', (known) => (known ? undefined : '该手机号未注册'))

  const noStoreResponse = (account: Account, data?: object) => {
    const request = joinRequestsOf(world).of(account)
    if (!request) return fail('您还没有门店，请先创建或加入门店', NO_STORE, data)
    const store = world.store(request.shop_id)?.name ?? '门店'
    return request.status === 'waiting'
      ? fail(`您加入「${store}」的申请正在审核中，请耐心等待`, ASKED_TO_JOIN, data)
      : fail(`您加入「${store}」的申请未通过：${request.reason}`, JOIN_REFUSED, data)
  }

  app.open.post('auth/login', ({ body }) => {
    const phone = mobile(body.text('phone'))
    if (!isMobile(phone)) return fail('请输入正确的手机号码')
    const account = world.account(phone)
    if (body.text('login_type') === 'captcha') {
      const error = world.smsCodeError(phone, 'login', body.text('code'))
      if (error) return fail(error)
      // The code remains valid for the registration that follows.
      if (!account) return fail('该手机号未注册', NOT_REGISTERED)
      world.clearSmsCode(phone, 'login')
    } else {
      if (!account) return fail('该手机号未注册', NOT_REGISTERED)
      if (!account.secret) return fail('该账号未设置密码，请使用验证码登录')
      if (!verifyPassword(account.secret, body.text('password'))) return fail('手机号或密码错误')
    }
    const data = { token: world.signIn(account) }
    return account.shop_id ? ok(data, '登录成功') : noStoreResponse(account, data)
  })

  app.open.post('auth/register', ({ body }) => {
    const phone = mobile(body.text('phone'))
    const fromSignIn = body.text('register_type') === 'login'
    const purpose = fromSignIn ? 'login' : 'register'
    if (!isMobile(phone)) return fail('请输入正确的手机号码')
    if (world.account(phone)) return fail('该手机号已注册，请直接登录')
    const error =
      world.smsCodeError(phone, purpose, body.text('code')) ?? (fromSignIn ? undefined : passwordError(body))
    if (error) return fail(error)
    world.clearSmsCode(phone, purpose)
    const account = newAccount(world, phone)
    if (!fromSignIn) account.secret = hashPassword(body.text('password'))
    world.accounts.push(account)
    return ok({ token: world.signIn(account) }, '注册成功')
  })

  app.open.post('auth/reset', ({ body }) => {
    const phone = mobile(body.text('phone'))
    const account = world.account(phone)
    if (!isMobile(phone)) return fail('请输入正确的手机号码')
    if (!account) return fail('该手机号未注册')
    const error = world.smsCodeError(phone, 'reset', body.text('code')) ?? passwordError(body)
    if (error) return fail(error)
    world.clearSmsCode(phone, 'reset')
    account.secret = hashPassword(body.text('password'))
    return ok(null, '密码修改成功，请重新登录')
  })

  app.post('auth/changePassword', ({ account, body }) => {
    if (mobile(body.text('phone')) !== account.phone) return fail('手机号与当前账号不一致')
    if (account.secret && !verifyPassword(account.secret, body.text('old_password'))) return fail('旧密码错误')
    const error = passwordError(body)
    if (error) return fail(error)
    account.secret = hashPassword(body.text('password'))
    return ok(null, '密码修改成功，请重新登录')
  })

  app.get('auth/userInfo', ({ account }) => {
    const store = world.store(account.shop_id)
    return store ? ok(accountRecord(account, store)) : noStoreResponse(account)
  })
}

/** The account as sent to the app. Some numbers are text, and the password is only a flag. */
export function accountRecord(account: Account, store: Store) {
  const { secret, auth_ids, department_ids, scoreTip, ...person } = account
  const { alipay: _alipay, ...shop } = store
  return {
    ...person,
    password: secret ? '1' : '',
    position: positionOf(account),
    month_trust_score: `${account.month_trust_score}`,
    month_ability_score: `${account.month_ability_score}`,
    auth: { auth_ids: auth_ids.map(String), department_ids: department_ids.map(String) },
    scoreTip: scoreTip && { ...scoreTip, score: `${scoreTip.score}` },
    shop: {
      ...shop,
      addr: [store.addr_province, store.addr_city, store.addr_area, store.addr_detail].join(''),
      renzheng_status: `${store.renzheng_status}`,
      money: (store.shopcoin / 100).toFixed(2),
      balance: store.balance.toFixed(2),
      gongzhang: store.gongzhang_number ? '1' : '0',
      poolLevel: store.shop_nature ? { level_type_text: '督导店', icon_path: '/static/sample/grades/gold.png' } : null,
    },
  }
}
