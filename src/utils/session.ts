import type { AccountRecord } from '@/model/account'
import type { SystemSettings } from '@/model/settings'
import type { Answer } from '@/runtime/answer'
import { storage } from '@/runtime/device'

/** Gives utilities access to the signed-in account, as they can't import the store. Connected when the app starts. */
export interface Session {
  /** The account as last loaded; null if the user is signed out. */
  account: () => AccountRecord | null
  /** Settings from the server; empty until they are loaded. */
  settings: () => Partial<SystemSettings>
  /** Reloads the account. If this fails, it stays unchanged. */
  reload: () => Promise<Answer<unknown>>
  /** For a token that the server no longer accepts: clears the account on this phone, then opens the sign-in page. */
  signOut: (options?: { relaunchAfter?: number }) => Promise<void>
}

export const session: Session = {
  account: () => null,
  settings: () => ({}),
  reload: async () => ({ failed: '' }),
  signOut: async () => {},
}

export const connectSession = (parts: Partial<Session>) => Object.assign(session, parts)

/** Returns a function that tells whether the same session still lasts. Responses for an earlier one are dropped. */
export function sameSession(): () => boolean {
  const token = storage.text('Jtoken')
  return () => storage.text('Jtoken') === token
}

/** Returns a function that tells whether another user has signed in since. */
export function otherUser(): () => boolean {
  const idNow = () => session.account()?.id
  const id = idNow()
  return () => Boolean(id && idNow() && id !== idNow())
}
