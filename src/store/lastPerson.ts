import { storage } from '@/runtime/device'

/** What belongs to the phone, and the session that has just begun. Whatever else is stored belongs to a person. */
const kept = [
  'APP_ERROR_LOG',
  'bindShopID',
  'categoryList',
  'clientIMEI',
  // How many leads were claimed today on this phone, whoever did it.
  'getClueNumObj',
  // Half-written forms outlive a change of account: one person often has two.
  'JformHistory',
  'home_hot_pinpai',
  'JisLogin',
  'Jtoken',
  'keyboardHeight',
  'launchFlag',
  'location',
  'positionRefused',
  'maintainTxt',
  'pushClientId',
  'recordErrorLog',
  'schoolCategory',
]

/** Switches and searches wait for whoever left them here. When somebody else signs in, they go. Tells whether one did. */
export function forgetLastPerson(account: number | undefined): boolean {
  const last = storage.get('lastPerson') || storage.get('accountID')
  if (last && last !== account) storage.clear(kept)
  storage.set('lastPerson', account)
  return last !== account
}
