import { recordLike } from '@/model/rows'
import { get, post, read } from '@/utils/call'

const blankReminders = { voice_reminder: 0, sms_reminder: 0, official_account_reminder: 0 }

/** How an account hears of orders: 1 for each way that is on. Notices that it has switched stand there too. */
export const remindersOn = (how?: { quiet: true }) =>
  read((sent) => recordLike(blankReminders, sent), get('subAccount/setting', undefined, how))

/** `push` is for the notices that reach a phone while the app is closed. */
export const switchNotice = (key: string, on: boolean, settingType?: 'push') =>
  post('subAccount/editSetting', { key, value: on ? 1 : 0, ...(settingType && { settingType }) })
