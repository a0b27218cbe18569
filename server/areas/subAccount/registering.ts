import { fail, ok, type Area } from '../../calls'
import { isMobile, mobile } from '../../checks'
import { codePicture } from '../../codes'
import { hashPassword } from '../../password'
import { newAccount } from '../../people'
import { joinRequestsOf } from '../auth/joining'

/** Registration by invitation, with or without signing in. The boss has to approve it. */
export const calls: Area = (app, world) => {
  app.get('subAccount/registerQrcode', ({ account: { shop_id } }) =>
    ok({
      url: codePicture(world, `invitation-${shop_id}`, `mvrshopapp://open?type=subAccountRegister&shopID=${shop_id}`),
    }),
  )

  app.open.post('subAccount/applicationRegister', ({ body }) => {
    const phone = mobile(body.text('phone'))
    const store = world.store(body.number('shopID'))
    const known = world.account(phone)
    const error =
      body.missing({ avatar: '请上传头像', name: '请输入员工姓名', password: '请输入员工登录密码' }) ??
      (isMobile(phone) ? undefined : '请输入正确的手机号码') ??
      (known?.shop_id ? '该手机号已有门店' : world.smsCodeError(phone, 'staff', body.text('code')))
    if (error) return fail(error)
    if (!store) return fail('邀请链接已失效，请联系店总重新发送')
    world.clearSmsCode(phone, 'staff')
    const account = known ?? newAccount(world, phone)
    if (!known) world.accounts.push(account)
    account.secret = hashPassword(body.text('password'))
    const requests = joinRequestsOf(world)
    requests.drop(account)
    requests.add(account, store.id, { name: body.text('name').trim(), head_image: body.text('avatar') })
    return ok(null, '提交成功,等待审核')
  })
}
