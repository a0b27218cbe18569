import { fail, ok, type Area } from '../../calls'
import { isIdCard, isMobile, mobile } from '../../checks'
import type { Fields } from '../../fields'
import type { Account } from '../../records'
import { defineState } from '../../state'

/** Accounts that have verified their old phone number, and may set a new one. */
const changingPhoneOf = defineState(() => new Set<number>())

export const calls: Area = (app, world) => {
  const changingPhone = changingPhoneOf(world)

  app.post('home/old_phone_sms', ({ account }) => {
    world.sendSms(account.phone, 'oldPhone')
    return ok(null, '验证码已发送')
  })

  app.get('home/check_old_phone', ({ account, query }) => {
    const error = world.smsCodeError(account.phone, 'oldPhone', query.text('code'))
    if (error) return fail(error)
    world.clearSmsCode(account.phone, 'oldPhone')
    changingPhone.add(account.id)
    return ok(null, '验证成功')
  })

  app.post('home/new_phone_sms', ({ body }) => {
    const phone = body.text('phone')
    if (!isMobile(phone)) return fail('请输入正确的手机号码')
    if (world.account(phone)) return fail('该手机号已被使用')
    world.sendSms(phone, 'newPhone')
    return ok(null, '验证码已发送')
  })

  app.put('home/update_phone', ({ account, body }) => {
    const phone = mobile(body.text('phone'))
    if (!changingPhone.has(account.id)) return fail('请先验证原手机号')
    const error = world.smsCodeError(phone, 'newPhone', body.text('code'))
    if (error) return fail(error)
    if (world.account(phone)) return fail('该手机号已被使用')
    world.clearSmsCode(phone, 'newPhone')
    changingPhone.delete(account.id)
    account.phone = phone
    return ok(null, '更改成功')
  })

  app.put('home/userinfo', ({ account, body }) => {
    if (body.has('head_image')) {
      account.head_image = body.text('head_image')
      return ok(null, '头像修改成功')
    }
    const missing = body.missing({
      ...(body.has('op_name') && { op_name: '请输入真实姓名' }),
      op_idcard_number: '请输入身份证号码',
      op_idcard_zheng_image: '请上传身份证正面',
      op_idcard_fan_image: '请上传身份证反面',
    })
    if (missing) return fail(missing)
    if (!isIdCard(body.text('op_idcard_number'))) return fail('请检查身份证号码')
    submitIdentity(account, body)
    return ok(null, '提交成功，请等待审核')
  })

  /** The company's bank account, for withdrawals. */
  app.put('home/bank', ({ account, body }) => {
    const store = world.ownStore(account)
    if (!store) return fail('只有店总可以修改银行账户')
    const missing = body.missing({
      gongzhang_name: '请输入账户名',
      gongzhang_number: '请输入账号号码',
      gongzhang_bank_name: '请输入开户行支行名称',
    })
    if (missing) return fail(missing)
    store.gongzhang_name = body.text('gongzhang_name')
    store.gongzhang_number = body.text('gongzhang_number')
    store.gongzhang_bank_name = body.text('gongzhang_bank_name')
    return ok(null, '修改成功')
  })

  app.put('home/update_company', ({ account, body }) => {
    const store = world.ownStore(account)
    if (!store) return fail('只有店总可以修改企业资料')
    const missing = body.missing({ cp_fullname: '请输入公司名称', cp_shehui_number: '请输入信用代码' })
    if (missing) return fail(missing)
    for (const key of company) store[key] = body.text(key)
    Object.assign(store, { renzheng_status: 0, renzheng_bohui_reason: '' })
    return ok(null, '提交成功，请等待审核')
  })

  app.put('home/replenishInformation', ({ account, body }) => {
    const missing = body.missing({ name: '请输入公司全称' })
    if (missing) return fail(missing)
    submitIdentity(account, body)
    const store = world.ownStore(account)
    if (store) {
      store.cp_fullname = body.text('name')
      // Only the second step of the form contains company papers and the store's phone number.
      if (body.has('cp_shehui_number') || body.has('cp_zhizhao_image')) {
        store.phone = body.text('phone') || store.phone
        store.cp_shehui_number = body.text('cp_shehui_number')
        store.cp_zhizhao_image = body.text('cp_zhizhao_image')
        store.renzheng_status = 0
      }
    }
    return ok(null, '提交成功，请等待审核')
  })
}

const company = ['cp_fullname', 'cp_shehui_number', 'cp_zhuce_addr', 'cp_zhizhao_image', 'cp_menmian_image'] as const

/** Submits identity papers for review. Missing fields keep their previous values. */
function submitIdentity(account: Account, body: Fields) {
  const sent = (key: 'op_idcard_number' | 'op_idcard_zheng_image' | 'op_idcard_fan_image') =>
    body.has(key) ? body.text(key) : (account.info?.[key] ?? '')
  account.name = body.text('op_name') || account.name
  account.info = {
    op_idcard_number: sent('op_idcard_number'),
    op_idcard_zheng_image: sent('op_idcard_zheng_image'),
    op_idcard_fan_image: sent('op_idcard_fan_image'),
    op_idcard_status: 0,
    op_idcard_bohui_reason: '',
  }
}
