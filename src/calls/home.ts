import { blankFeedback } from '@/model/feedback'
import { rowsLike, recordLike } from '@/model/rows'
import { blankCategory } from '@/model/settings'
import { get, post, put, readAnyway, rowsAt } from '@/utils/call'

/** What the account changes of itself: its picture, or the papers that prove who it is. */
export const changePerson = (fields: object) => put('home/userinfo', fields)
export const changeCompany = (papers: object) => put('home/update_company', papers)
export const supplementPapers = (papers: object) => put('home/replenishInformation', papers)

/** A new phone number takes a code from the old one, then one from the new one. */
export const sendOldPhoneCode = () => post('home/old_phone_sms')
export const checkOldPhone = (code: string) => get('home/check_old_phone', { code })
export const sendNewPhoneCode = (phone: string) => post('home/new_phone_sms', { phone })
export const changePhone = (proof: { phone: string; code: string }) => put('home/update_phone', proof)

export const feedbackTypes = () => readAnyway((sent) => rowsLike(blankCategory, sent), 'home/feedbackTypeList')

export const feedbackHistory = (query: object) =>
  rowsAt((sent) => recordLike(blankFeedback, sent), 'home/feedbackList', query)

export const sendFeedback = (feedback: object) => post('home/storeFeedback', feedback)
