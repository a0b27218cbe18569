import { blankFeedback } from '@/model/feedback'
import type { CardPapers, CompanyPapers } from '@/model/identity'
import { rowsLike, recordLike } from '@/model/rows'
import { blankCategory } from '@/model/settings'
import { get, post, put, read, readAnyCode, rowsAt, type Query } from '@/utils/call'

/** Changes the account's picture or identity papers. */
export const changePerson = (fields: Partial<CardPapers & { op_name: string; head_image: string }>) =>
  put('home/userinfo', fields)
export const changeCompany = (papers: CompanyPapers) => put('home/update_company', papers)
export const supplementPapers = (
  papers: Partial<CardPapers & CompanyPapers & { name: string; op_name: string; phone: string }>,
) => put('home/replenishInformation', papers)

export interface CompanyAccount {
  gongzhang_name: string
  gongzhang_number: string
  /** Branch of the bank. */
  gongzhang_bank_name: string
}
export const changeCompanyAccount = (bank: CompanyAccount) => put('home/bank', bank)

/** Changing the phone number takes a code sent to the old number, then one sent to the new number. */
export const sendOldPhoneCode = () => post('home/old_phone_sms')
export const checkOldPhone = (code: string) => get('home/check_old_phone', { code })
export const sendNewPhoneCode = (phone: string) => post('home/new_phone_sms', { phone })
export const changePhone = (proof: { phone: string; code: string }) => put('home/update_phone', proof)

/** Uploads a picture as text. `kind` tells the server what it belongs to. */
export const storePicture = (kind: string, picture: string) =>
  read((sent) => recordLike({ url: '' }, sent), post('home/upload_base64', { fileName: kind, [kind]: picture }))

export const feedbackTypes = () => readAnyCode((sent) => rowsLike(blankCategory, sent), 'home/feedbackTypeList')

export const feedbackHistory = (query: Query) =>
  rowsAt((sent) => recordLike(blankFeedback, sent), 'home/feedbackList', query)

export const sendFeedback = (feedback: {
  type: number | string
  content: string
  enclosure: string[]
  canContact: 0 | 1
}) => post('home/storeFeedback', feedback)
