import { ok, refuse, type Area } from '../../calls'
import { notify } from '../../notify'
import { noPapers } from '../../people'
import { BOSS, MANAGER, usualRights } from '../../positions'
import { moveTo } from '../subAccount/departments'
import { handOver } from '../subAccount/holdings'
import { leadOwn, rightsOf } from '../subAccount/positions'
import { isBoss } from '../subAccount/rules'

/** The app recognizes a successful transfer only by this code. */
const TRANSFERRED = 10005

/** Transferring a store to another employee. The former boss becomes a manager. */
export const calls: Area = (app, world) => {
  app.post('subAccountAuth/transferAuthVerifyCode', ({ account }) => {
    if (!isBoss(account)) return refuse('只有店总可以转移管理权')
    world.sendSms(account.phone, 'transfer')
    return ok(null, '验证码已发送')
  })

  app.post('subAccountAuth/transferAuth', ({ account, body }) => {
    const store = world.ownStore(account)
    const heir = world.account(body.number('receiveID'))
    if (!store) return refuse('只有店总可以转移管理权')
    if (!heir || heir === account || heir.shop_id !== store.id) return refuse('请选择继承对象')
    const fault = world.smsFault(account.phone, 'transfer', body.text('code'))
    if (fault) return refuse(fault)
    world.useSms(account.phone, 'transfer')
    const { department_id } = heir
    moveTo(world, heir, 0)
    moveTo(world, account, department_id)
    Object.assign(heir, { position_id: BOSS, auth_ids: usualRights(BOSS), department_ids: [] })
    Object.assign(account, { position_id: MANAGER, auth_ids: [...rightsOf(world, store.id, MANAGER)] })
    leadOwn(account)
    Object.assign(store, { manager_id: heir.id, alipay: null })
    handOver(world, account, heir, 'orderNum')
    heir.info ??= { ...noPapers }
    const words = `${account.name}已将门店管理权转移给您，您现在是店总`
    notify(world, heir.id, words, '/pages/mine/setting/safetyInfo/safetyInfo')
    return refuse(`管理权已转移给${heir.name}，请重新登录`, TRANSFERRED)
  })
}
