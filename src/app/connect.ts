import { endSession, useJuser, useUser } from '@/store'
import { connectSession } from '@/utils/session'

/** Connects the session services of `utils` to the stores, which they can't import. */
export function connect() {
  const account = useJuser()
  connectSession({
    account: () => account.JuserInfo,
    settings: () => useUser().systemSet,
    reload: account.JupdateUserInfo,
    signOut: (options) => endSession(account.setJlogOut, options),
  })
}
