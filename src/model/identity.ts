import type { ReviewState } from './account'
import { missing } from './missing'

/** Labels for the review state of papers. */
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

/** Checks the format and date of an ID card number. Region and check digit are left to the reviewer. */
export function isIdNumber(typed: string): boolean {
  const [, year = '', month, day] = eighteen.exec(typed) ?? fifteen.exec(typed) ?? []
  // Two-digit years are read as 20xx, which has the same leap years as 19xx.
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

export const identityError = (papers: IdentityPapers) =>
  missing(papers, {
    enterprise_name: '请输入企业名称',
    name: '请输入真实姓名',
    id_card: ['请输入身份证号码', isIdNumber, '请检查身份证号码'],
    id_card_front_image: '请上传身份证人像面',
    id_card_back_image: '请上传身份证国徽面',
  })

/** For forms that use the account's field names. */
export const cardNeeds = {
  op_idcard_zheng_image: '请上传身份证正面',
  op_idcard_fan_image: '请上传身份证反面',
}

/** The identity card, with the account's field names. */
export interface CardPapers {
  op_idcard_number: string
  op_idcard_zheng_image: string
  op_idcard_fan_image: string
}

export interface CompanyPapers {
  cp_fullname: string
  cp_shehui_number: string
  cp_zhuce_addr: string
  cp_zhizhao_image: string
  cp_menmian_image: string
}
