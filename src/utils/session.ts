import type { AccountRecord } from '@/model/account'
import type { SystemSettings } from '@/model/settings'

/** What the services below the store need of the signed-in account. The app connects it at start. */
export interface Session {
  /** The account as last read; nothing when nobody is signed in. */
  account: () => AccountRecord | null
  /** The server settings; an empty record until they have come. */
  settings: () => Partial<SystemSettings>
  /** Reads the account anew. A refusal leaves it as it was. */
  reload: () => Promise<void>
  /** Closes the chat connection, if one is open, and has the server forget this phone. */
  leaveChat: () => Promise<void>
  /** For a token that the server no longer takes: clears the account on this phone whatever the server answers. */
  signOut: () => Promise<void>
}

export const session: Session = {
  account: () => null,
  settings: () => ({}),
  reload: async () => {},
  leaveChat: async () => {},
  signOut: async () => {},
}

export const connectSession = (parts: Partial<Session>) => Object.assign(session, parts)
