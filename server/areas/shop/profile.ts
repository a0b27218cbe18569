import { fail, ok, type Area } from '../../calls'

export const calls: Area = (app, world) => {
  app.put('shop/updateStore', ({ account, body }) => {
    const store = world.ownStore(account)
    if (!store) return fail('只有店总可以修改门店资料')
    const missing = body.missing({
      name: '请输入门店名称',
      phone: '请输入门店电话',
      addr_province: '请选择所在区域',
      addr_detail: '请输入详细地址',
    })
    if (missing) return fail(missing)
    for (const key of profile) if (body.has(key)) store[key] = body.text(key)
    return ok(null, '提交成功')
  })
}

const profile = [
  'name',
  'phone',
  'addr_province',
  'addr_city',
  'addr_area',
  'addr_detail',
  'jieshao_str',
  'shop_head_image',
  'collect_zhenmen_image',
  'collect_jiewai_image',
  'collect_qiantai_image',
  'collect_zhanche_images',
  'collect_qiatan_image',
  'collect_yuangong_image',
] as const
