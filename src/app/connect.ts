import { endSession, useJuser, useUser } from '@/store'
import { connectSession } from '@/utils/session'

/** Gives the services below the store what they need of it. */
export function connect() {
  const account = useJuser()
  connectSession({
    account: () => account.JuserInfo,
    settings: () => useUser().systemSet,
    reload: account.JupdateUserInfo,
    signOut: (how) => endSession(account.setJlogOut, how),
  })
}
