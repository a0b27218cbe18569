import { renderSVG } from 'uqr'
import type { World } from '../../world'
import { bigAreas } from './provinces'

const document = (name: string) => `/uploads/documents/${name}.html`

const bodies = {
  不限: 'squares-four',
  轿车: 'car-profile',
  SUV: 'jeep',
  MPV: 'van',
  跑车: 'flag-checkered',
  皮卡: 'truck',
  面包车: 'bus',
}

export const settings = {
  bank: { bank: '杭州拱墅支行', number: '6222001202600001', username: '沐弗科技有限公司' },
  guaranteeDeposit: '2000',
  bigArea: [{ name: '全国', value: 0 }, ...bigAreas],
  carAttributes: Object.entries(bodies).map(([title, icon], value) => ({
    title,
    value,
    url: `/static/sample/bodies/${icon}.png`,
    select_url: `/static/sample/bodies/${icon}-chosen.png`,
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

/** By the type in the request: 4 franchising and logistics, 6 risk control. */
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
