import { fail, ok, paged, type Area } from '../../calls'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { orderOfIntention } from '../userOrder/sample'
import { findCustomer, NOT_FOUND } from './lists'
import { updateCustomer, type Intention } from './records'

const types: Record<Intention['business_type'], string> = {
  new_car: '新车',
  buy_used_car: '买二手车',
  displace: '以旧换新',
}
const typeOf = (text: string) =>
  text === 'buy_used_car' || text === 'displace' || text === 'new_car' ? text : undefined

/** An intention added by staff. */
export function newIntention(world: World, type: string, carxingID: number, oldCarxingID: number): Intention {
  const model = modelOf(carxingID)
  const old = modelOf(oldCarxingID)
  return {
    id: world.newId(),
    business_type: typeOf(type) ?? 'new_car',
    carxing_id: carxingID,
    carxing_fullname: model?.fullname ?? '',
    carxing_price: model?.price ?? 0,
    year: model?.year ?? '',
    old_carxing_id: oldCarxingID,
    old_carxing_fullname: old?.fullname ?? '',
    channel_text: '门店',
    source_text: '手动添加',
    source: 'manual',
    plan: null,
    remark: '',
    update_time: world.now(),
    order: null,
  }
}

const names = ['七座SUV', '纯电轿车', '插混SUV', '十万代步车', '商务MPV', '准新二手车', '家用两厢', '四驱越野']

/** Product tags by store, for leads without a specific model. */
const productTagsOf = defineState(
  (world) => new Map(world.stores.map(({ id }) => [id, names.map((tag_name, index) => ({ id: index + 1, tag_name }))])),
)

export const calls: Area = (app, world) => {
  const tagsOf = ({ shop_id }: Account) => {
    const all = productTagsOf(world)
    const tags = all.get(shop_id) ?? []
    all.set(shop_id, tags)
    return tags
  }

  app.post('customer/intentionList', ({ account, body }) => {
    const customer = findCustomer(world, account, body.number('customerID'))
    if (!customer) return fail(NOT_FOUND)
    const type = body.record('search').text('businessType')
    const wanted = customer.intentions.filter(({ business_type }) => !type || business_type === type)
    // The server sends an empty array instead of an empty page.
    if (wanted.length === 0) return ok([])
    const { data, total } = paged(wanted, body)
    const rows = data.map(({ plan, ...row }) => ({
      ...row,
      business_type_text: types[row.business_type],
      param: plan ? JSON.stringify(plan) : '',
      userOrder: orderOfIntention(world, row.id) ?? null,
    }))
    return ok({ data: rows, total })
  })

  app.post('customer/addIntention', ({ account, body }) => {
    const customer = findCustomer(world, account, body.number('customerID'))
    if (!customer) return fail(NOT_FOUND)
    if (!typeOf(body.text('business'))) return fail('请选择业务类型')
    const intention = newIntention(world, body.text('business'), body.number('carxingID'), body.number('oldCarxingID'))
    if (!intention.carxing_fullname) return fail('请选择意向产品')
    customer.intentions.unshift(intention)
    updateCustomer(world, customer, '添加了意向产品')
    return ok({ id: intention.id }, '保存成功')
  })

  app.get('customer/intentionTagList', ({ account }) => ok(tagsOf(account)))

  app.get('customer/intentionSearch', ({ account, query }) =>
    ok(
      tagsOf(account)
        .map(({ tag_name }) => tag_name)
        .filter((name) => name.includes(query.text('keyword').trim())),
    ),
  )

  app.post('customer/addIntentionTag', ({ account, body }) => {
    const tags = tagsOf(account)
    const tag_name = body.text('name').trim()
    if (!tag_name) return fail('请输入标签名称')
    if (tags.some((tag) => tag.tag_name === tag_name)) return fail('该标签已存在')
    const tag = { id: world.newId(), tag_name }
    tags.push(tag)
    return ok({ id: tag.id }, '添加成功')
  })

  app.delete('customer/delIntentionTag', ({ account, query }) => {
    const tags = tagsOf(account)
    const at = tags.findIndex(({ id }) => id === query.number('id'))
    if (at < 0) return fail('该标签已被删除')
    tags.splice(at, 1)
    return ok(null, '删除成功')
  })
}
