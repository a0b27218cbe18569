import { fail, ok, type Area } from '../../calls'
import { notify } from '../../notify'
import { noPapers } from '../../people'
import { BOSS, MANAGER, usualRights } from '../../positions'
import { moveTo } from '../subAccount/departments'
import { manageOwnDepartment, rightsOf } from '../subAccount/positions'
import { isBoss } from '../subAccount/rules'
import { transferAll } from '../subAccount/transfers'

/** The app recognizes a successful transfer only by this code. */
const TRANSFERRED = 10005

/** Transferring a store to another employee. The former boss becomes a manager. */
export const calls: Area = (app, world) => {
  app.post('subAccountAuth/transferAuthVerifyCode', ({ account }) => {
    if (!isBoss(account)) return fail('只有店总可以转移管理权')
    world.sendSms(account.phone, 'transfer')
    return ok(null, '验证码已发送')
  })

  app.post('subAccountAuth/transferAuth', ({ account, body }) => {
    const store = world.ownStore(account)
    const successor = world.account(body.number('receiveID'))
    if (!store) return fail('只有店总可以转移管理权')
    if (!successor || successor === account || successor.shop_id !== store.id) return fail('请选择继承对象')
    const error = world.smsCodeError(account.phone, 'transfer', body.text('code'))
    if (error) return fail(error)
    world.clearSmsCode(account.phone, 'transfer')
    const { department_id } = successor
    moveTo(world, successor, 0)
    moveTo(world, account, department_id)
    Object.assign(successor, { position_id: BOSS, auth_ids: usualRights(BOSS), department_ids: [] })
    Object.assign(account, { position_id: MANAGER, auth_ids: [...rightsOf(world, store.id, MANAGER)] })
    manageOwnDepartment(account)
    Object.assign(store, { manager_id: successor.id, alipay: null })
    transferAll(world, account, successor, 'orderNum')
    successor.info ??= { ...noPapers }
    const message = `${account.name}已将门店管理权转移给您，您现在是店总`
    notify(world, successor.id, message, '/pages/mine/setting/safetyInfo/safetyInfo')
    return fail(`管理权已转移给${successor.name}，请重新登录`, TRANSFERRED)
  })
}
