import { fail, ok, type Area } from '../../calls'
import { codePicture } from '../../codes'
import { placeOf } from './nearby'
import { storeContact } from './owners'

export const calls: Area = (app, world) => {
  app.get('shop/shopDetail', ({ query }) => {
    const store = world.store(query.number('shopID'))
    if (!store) return fail('门店不存在')
    const manager = world.account(store.manager_id)
    const [addr_latitude, addr_longitude] = placeOf(world, store)
    const { addr_province, addr_city, addr_area, addr_detail } = store
    return ok({
      id: store.id,
      name: store.name,
      lianying: store.lianying,
      is_resource: store.is_resource,
      ...storeContact(world, store),
      addr: [...new Set([addr_province, addr_city, addr_area, addr_detail])].join(''),
      ...{ addr_province, addr_city, addr_area, addr_detail, addr_latitude, addr_longitude },
      authentication_type: store.authentication_type,
      jieshao_str: store.jieshao_str,
      collect_zhenmen_image: store.collect_zhenmen_image,
      shopstar: store.shopstar,
      comments_people_count: store.comments_people_count,
      guarantee_order_count: store.guarantee_order_count,
      main_business: store.main_business,
      createtime: store.createtime,
      cp_desc: store.jieshao_str,
      cp_menmian_image: store.cp_menmian_image,
      shop_head_image: store.shop_head_image,
      manager: manager ? { id: manager.id, phone: manager.phone } : null,
    })
  })

  app.get('shop/officialAccountQrcode', () =>
    ok({ url: codePicture(world, 'official-account', 'https://dealer.example/official-account') }),
  )
}
