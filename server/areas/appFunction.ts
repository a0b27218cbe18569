import { ok, type Area } from '../calls'

export const releases = (now: number) =>
  [
    ['2.5.6', '报价计算器支持保存记录。\n车源列表可以按所在区域筛选。\n修复了部分手机上传照片失败的问题。'],
    ['2.5.4', '新增门店活动统计。\n客户详情可以直接创建订单。'],
    ['2.5.1', '消息列表支持置顶。\n担保交易增加进度提醒。'],
    ['2.4.8', '新增合伙人海报。\n公海线索可以批量认领。'],
  ].map(([version, content], i) => ({
    id: 40 - i,
    version_name: `沐弗车商 ${version} 更新说明`,
    create_time: now - (i * 24 + 3) * 86400,
    content,
  }))

/** Release notes of the app. */
export const calls: Area = (app, world) => {
  app.get('appFunction', () => {
    const rows = releases(world.now())
    return ok({ data: rows, total: rows.length })
  })
}
