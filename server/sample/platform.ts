import { renderSVG } from 'uqr'
import type { World } from '../world'

const document = (name: string) => `/uploads/documents/${name}.html`

export const settings = {
  bank: { bank: '杭州拱墅支行', number: '6222001202600001', username: '沐弗科技有限公司' },
  guaranteeDeposit: '2000',
  bigArea: ['华东区', '华南区', '华中区', '华北区', '西南区', '西北区', '东北区'].map((name, i) => ({
    name,
    value: i + 1,
  })),
  carAttributes: ['轿车', 'SUV', 'MPV', '跑车', '皮卡', '面包车'].map((title, i) => ({
    title,
    value: i + 1,
    url: '',
    select_url: '',
  })),
  insurance: ['裸车', '交强险', '店保'].map((name, value) => ({ name, value })),
  customer_service_link: document('service'),
  privacyPolicyUrl: document('privacy'),
  userAgreementUrl: document('agreement'),
  transactionAgreementUrl: document('transaction'),
  activityRulesUrl: document('rules'),
  copyrightInformationUrl: document('copyright'),
}

const officer = (id: number, wechat_name: string, wechat_number: string, phone: string) => ({
  id,
  head_image: '',
  wechat_name,
  wechat_code_image: `/uploads/wechat/${wechat_number}.svg`,
  wechat_number,
  phone,
})

/** By the kind that the app asks for: 4 join-in and logistics, 6 risk control. */
export const officers: Record<string, ReturnType<typeof officer>> = {
  4: officer(1, '叶舒', 'mufu_yeshu', '13800000091'),
  6: officer(2, '韩砚', 'mufu_hanyan', '13800000092'),
}

export function wechatCodes(world: World) {
  for (const { wechat_number, wechat_code_image } of Object.values(officers)) {
    world.uploads.set(wechat_code_image.replace('/uploads/', ''), {
      type: 'image/svg+xml',
      content: renderSVG(`微信号：${wechat_number}`),
    })
  }
}

export const feedbackTypes = ['功能建议', '界面问题', '车源与寻车', '订单与资金', '其他'].map((name, i) => ({
  id: i + 1,
  name,
}))

export function sampleFeedback(world: World) {
  const account_id = world.account('13800000026')?.id ?? 0
  const day = 86400
  const rows: [type: number, content: string, reply: string, daysAgo: number][] = [
    [1, '希望报价单能直接发给客户，现在要截图。', '', 1],
    [3, '车源列表能不能记住上次选的品牌？', '您好，新版本会保留上次的筛选条件，感谢您的建议。', 6],
  ]
  world.feedback = rows.map(([type, content, process_content, daysAgo]) => ({
    id: world.newId(),
    account_id,
    type,
    canContact: 1,
    content,
    gallery: [],
    create_time: world.now() - daysAgo * day,
    process_content,
    update_time: world.now() - (daysAgo - 1) * day,
  }))
}

export const schoolCategories = ['新手入门', '获客技巧', '成交话术', '政策解读'].map((name, i) => ({ id: i + 1, name }))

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
