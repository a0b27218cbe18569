import { isRecord } from '@/utils/record'
import { listFrom, partLike, recordLike } from './rows'

const blankSettings = {
  app_version: {
    version: '',
    content: '',
    downloadUrl: '',
    /** A newer version is available. */
    to_update: false,
  },
  version: { ios_newversion: '', android_newversion: '' },
  /** The platform's bank account for transfers. */
  bank: { bank: '', number: '', username: '' },
  /** Minimum deposit per car in yuan. */
  guaranteeDeposit: '',
  customer_service_link: '',
  privacyPolicyUrl: '',
  userAgreementUrl: '',
  transactionAgreementUrl: '',
  activityRulesUrl: '',
  copyrightInformationUrl: '',
}

/** Values may be numbers or text, and are sent back unchanged. */
const choicesLike = <Of extends object>(blank: Of, sent: unknown) =>
  listFrom(sent)
    .filter(isRecord)
    .map((choice) => ({
      ...recordLike(blank, choice),
      value: typeof choice.value === 'number' ? choice.value : String(choice.value ?? ''),
    }))

const lists = {
  bigArea: (sent: unknown) => choicesLike({ name: '' }, sent),
  carAttributes: (sent: unknown) => choicesLike({ title: '', url: '', select_url: '' }, sent),
  insurance: (sent: unknown) => choicesLike({ name: '' }, sent),
}

export type SystemSettings = typeof blankSettings & { [Key in keyof typeof lists]: ReturnType<(typeof lists)[Key]> }

/** Omits settings that the server omits. */
export function settingsFrom(sent: unknown): Partial<SystemSettings> | undefined {
  if (!isRecord(sent)) return
  const { bigArea, carAttributes, insurance, ...rest } = sent
  return {
    ...partLike(blankSettings, rest),
    ...(bigArea ? { bigArea: lists.bigArea(bigArea) } : {}),
    ...(carAttributes ? { carAttributes: lists.carAttributes(carAttributes) } : {}),
    ...(insurance ? { insurance: lists.insurance(insurance) } : {}),
  }
}

export const blankCategory = { id: 0, name: '' }

export type Category = typeof blankCategory

/** Notifications that an account can turn off, grouped as in the settings. */
export interface NoticeGroup {
  name: string
  childSet: { name: string; key: string; checked: boolean }[]
}

export const isNoticeGroup = (kept: unknown): kept is NoticeGroup => isRecord(kept) && Array.isArray(kept.childSet)

const group = (name: string, notices: Record<string, string>): NoticeGroup => ({
  name,
  childSet: Object.entries(notices).map(([key, title]) => ({ name: title, key, checked: true })),
})

export const dealerNotices = [
  group('同行订单消息', {
    customerToStore: '预约到店',
    usedCarAppointment: '买二手车',
    userUsedCarResourceOrder: '卖二手车',
    usedCarDisplaceOrder: '以旧换新',
  }),
  group('同行订单消息', { securedTransaction: '担保交易', shopUsedCarAppointment: '二手车看车预约' }),
  group('动态消息', {
    businessRelease: '商友发布同行圈',
    shopResourceRelease: '车源发布新车源',
    xuncheOffer: '我的寻车',
    partnerDynamic: '合伙人动态',
    priceNotice: '价格通知',
    coinNotice: '金币变化',
  }),
  group('待办事项', {
    commissionHandle: '处理返佣',
    commissionResult: '返佣结果',
    customerAssist: '助单协助',
    customerFollowRemind: '回访提醒',
    staffApplyRegister: '员工认证',
    orderTransfer: '订单转移',
    TransferOfManagementRights: '管理权限转移',
    ApplicationForSecuredTransaction: '担保交易申请',
  }),
]

export const providerNotices = [group('待办事项', { staffApplyRegister: '员工认证' })]
