import { storage } from '@/runtime/device'
import { isRecord } from '@/utils/record'

/** Half-written forms outlive a change of account, one person often has two: each finds only what it wrote itself. */
const DRAFTS = 'JformHistory'
const DRAFTS_OF_ALL = 'draftsByAccount'

/** What belongs to the phone, and the session that has just begun. Whatever else is stored belongs to a person. */
const kept = [
  DRAFTS_OF_ALL,
  'APP_ERROR_LOG',
  'bindShopID',
  'categoryList',
  'clientIMEI',
  // Each waits for the one who sends it.
  'deliveries',
  // How many leads were claimed today on this phone, whoever did it.
  'getClueNumObj',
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
  'shapes',
  // What the phone's reports are measured against.
  'target',
]

/**
 * Switches and searches wait for whoever left them here, and drafts for as long as it takes. When somebody else signs
 * in, the rest goes. Tells whether one did.
 */
export function forgetLastPerson(account: number | undefined): boolean {
  const last = storage.get('lastPerson') || storage.get('accountID')
  if (last && last !== account) {
    const all = storage.get(DRAFTS_OF_ALL)
    const { [`${account}`]: own = [], ...others } = isRecord(all) ? all : {}
    const drafts = storage.list(DRAFTS)
    storage.clear(kept)
    storage.set(DRAFTS, own)
    storage.set(DRAFTS_OF_ALL, { ...others, [`${last}`]: drafts })
  }
  storage.set('lastPerson', account)
  return last !== account
}
