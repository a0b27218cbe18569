import type { AccountRecord } from '@/model/account'
import type { SystemSettings } from '@/model/settings'
import type { Answer } from '@/runtime/answer'
import { storage } from '@/runtime/device'

/** What the services below the store need of the signed-in account. The app connects it at start. */
export interface Session {
  /** The account as last read; nothing when nobody is signed in. */
  account: () => AccountRecord | null
  /** The server settings; an empty record until they have come. */
  settings: () => Partial<SystemSettings>
  /** Reads the account anew. A refusal leaves it as it was. */
  reload: () => Promise<Answer<unknown>>
  /** For a token that the server no longer takes: clears the account on this phone, then opens the sign-in page. */
  signOut: (how?: { relaunchAfter?: number }) => Promise<void>
}

export const session: Session = {
  account: () => null,
  settings: () => ({}),
  reload: async () => ({ failed: '' }),
  signOut: async () => {},
}

export const connectSession = (parts: Partial<Session>) => Object.assign(session, parts)

/** Tells later on whether the same account is still signed in: what was asked for another one is dropped. */
export function sameSession(): () => boolean {
  const token = storage.text('Jtoken')
  return () => storage.text('Jtoken') === token
}

/** Tells later on whether somebody else has signed in on this phone. */
export function otherPerson(): () => boolean {
  const idNow = () => session.account()?.id
  const who = idNow()
  return () => Boolean(who && idNow() && who !== idNow())
}
