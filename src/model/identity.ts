import type { Identity, ReviewState } from './account'

/** What the account's security page says of its papers. */
export const identityStates: Partial<Record<ReviewState, string>> = {
  [-1]: '待上传',
  0: '待审核',
  1: '已认证',
  2: '驳回',
}

export const companyStates: Partial<Record<ReviewState, string>> = {
  ...identityStates,
  0: '待认证',
  3: '部分资料审核通过',
}

const eighteen = /^\d{6}((?:19|20)\d\d)(\d\d)(\d\d)\d{3}[\dXx]$/
const fifteen = /^\d{6}(\d\d)(\d\d)(\d\d)\d{2}[\dXx]$/

/** Form and date of an identity card's number. Region and check digit are left to the reviewer. */
export function isIdNumber(typed: string): boolean {
  const [, year = '', month, day] = eighteen.exec(typed) ?? fifteen.exec(typed) ?? []
  // Two digits of a year leave the century open; 2000 is as leap as 1996.
  const date = new Date(Date.UTC(Number(year.padStart(4, '20')), Number(month) - 1, Number(day)))
  return date.getUTCMonth() === Number(month) - 1 && date.getUTCDate() === Number(day)
}

export interface IdentityPapers {
  enterprise_name: string
  name: string
  id_card: string
  id_card_front_image: string
  id_card_back_image: string
}

/** The first thing that is missing or wrong, in words for the user. */
export function identityFault(papers: IdentityPapers): string | undefined {
  if (!papers.enterprise_name) return '请输入企业名称'
  if (!papers.name) return '请输入真实姓名'
  if (!papers.id_card) return '请输入身份证号码'
  if (!isIdNumber(papers.id_card)) return '请检查身份证号码'
  if (!papers.id_card_front_image) return '请上传身份证人像面'
  if (!papers.id_card_back_image) return '请上传身份证国徽面'
  return undefined
}

/** The same for forms that only change the photos of the card. */
export function cardFault(papers: Pick<Identity, 'op_idcard_zheng_image' | 'op_idcard_fan_image'>): string | undefined {
  if (!papers.op_idcard_zheng_image) return '请上传身份证正面'
  if (!papers.op_idcard_fan_image) return '请上传身份证反面'
  return undefined
}
