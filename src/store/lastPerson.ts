import type { AccountRecord } from '@/model/account'
import { storage } from '@/runtime/device'
import { isRecord } from '@/utils/record'

/** Half-written forms outlive a change of account or store: one person often has two, and finds in each what is for it. */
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
 * Switches and searches wait for whoever left them here, and drafts for as long as it takes. When somebody else signs in,
 * or the same person for another store, the rest goes. Tells whether one did.
 */
export function forgetLastPerson({ id, shop_id }: Pick<AccountRecord, 'id' | 'shop_id'>): boolean {
  const last = storage.get('lastPerson') || storage.get('accountID')
  const now = `${id} ${shop_id}`
  // Older versions of the app knew a person by the account alone.
  const isSame = last === now || last === id
  if (last && !isSame) {
    const all = storage.get(DRAFTS_OF_ALL)
    const { [now]: own, [`${id}`]: older, ...others } = isRecord(all) ? all : {}
    const drafts = storage.list(DRAFTS)
    storage.clear(kept)
    storage.set(DRAFTS, own ?? older ?? [])
    storage.set(DRAFTS_OF_ALL, { ...others, [`${last}`]: drafts })
  }
  storage.set('lastPerson', now)
  return !isSame
}
