import type { AccountRecord } from '@/model/account'
import { storage } from '@/runtime/device'
import { isRecord } from '@/utils/record'

/** Drafts are kept by account and store, since one person may have several of both. */
const DRAFTS = 'JformHistory'
const DRAFTS_OF_ALL = 'draftsByAccount'

/** Storage keys of the phone and the new session. All others belong to a user. */
const kept = [
  DRAFTS_OF_ALL,
  'APP_ERROR_LOG',
  'bindShopID',
  'categoryList',
  'clientIMEI',
  // Each entry names its own account.
  'deliveries',
  // Leads claimed on this phone today, by any account.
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
  // Sales target in reports.
  'target',
]

/**
 * Clears the previous user's data when another account or store signs in, and sets their drafts aside. Returns false if
 * the user is the same.
 */
export function clearPreviousUser({ id, shop_id }: Pick<AccountRecord, 'id' | 'shop_id'>): boolean {
  const last = storage.get('lastPerson') || storage.get('accountID')
  const now = `${id} ${shop_id}`
  // Older versions stored the account without the store.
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
