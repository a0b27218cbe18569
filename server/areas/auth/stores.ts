import { fail, ok, paged, type Area } from '../../calls'
import { isIdCard } from '../../checks'
import { newStore } from '../../people'
import { BOSS, usualRights } from '../../positions'
import { joinRequestsOf } from './joining'

export const calls: Area = (app, world) => {
  const requests = joinRequestsOf(world)

  app.post('auth/createShop', ({ account, body }) => {
    if (account.shop_id) return fail('您已有门店，请重新登录')
    if (!/^[01]$/.test(body.text('is_resource'))) return fail('请选择公司类型')
    const missing = body.missing({
      enterprise_name: '请输入企业名称',
      name: '请输入真实姓名',
      id_card: '请输入身份证号码',
      id_card_front_image: '请上传身份证人像面',
      id_card_back_image: '请上传身份证国徽面',
    })
    if (missing) return fail(missing)
    if (!isIdCard(body.text('id_card'))) return fail('请检查身份证号码')

    const store = newStore(world, body.text('enterprise_name'))
    Object.assign(store, {
      is_resource: body.number('is_resource'),
      shop_type: body.number('shop_type'),
      phone: body.text('enterprise_phone') || account.phone,
      manager_id: account.id,
      cp_fullname: store.name,
      cp_shehui_number: body.text('license_number'),
      cp_zhizhao_image: body.text('license_image'),
      cp_menmian_image: body.text('zhenmen_image'),
    })
    store.renzheng_status = store.cp_shehui_number || store.cp_zhizhao_image ? 0 : -1
    world.stores.push(store)
    Object.assign(account, {
      name: body.text('name'),
      shop_id: store.id,
      position_id: BOSS,
      auth_ids: usualRights(BOSS),
      info: {
        op_idcard_number: body.text('id_card'),
        op_idcard_zheng_image: body.text('id_card_front_image'),
        op_idcard_fan_image: body.text('id_card_back_image'),
        op_idcard_status: 0,
        op_idcard_bohui_reason: '',
      },
    })
    requests.drop(account)
    return ok({ shop_id: store.id }, '门店创建成功，资料审核中')
  })

  app.get('auth/shopList', ({ query }) => {
    const keyword = query.text('keyword').trim()
    const found = world.stores.filter(({ name }) => name.includes(keyword))
    return ok(
      paged(
        found.map(({ id, name }) => ({ id, name })),
        query,
      ),
    )
  })

  app.post('auth/joinToShop', ({ account, body }) => {
    if (account.shop_id) return fail('您已有门店，请重新登录')
    const store = world.store(body.number('join_shop_id'))
    if (!store) return fail('门店不存在，请重新选择')
    const missing = body.missing({ name: '请输入真实姓名' })
    if (missing) return fail(missing)
    requests.drop(account)
    requests.add(account, store.id, { name: body.text('name'), head_image: body.text('head_image') })
    return ok(null, `已向「${store.name}」提交申请，请等待店总审核`)
  })
}
