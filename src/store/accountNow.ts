import type { AccountRecord } from '@/model/account'
import type { Answer } from '@/runtime/answer'
import { useJuser } from './modules/Juser'

/**
 * The signed-in account as the server has it now. The phone's own copy may be older than what a colleague has saved, so a
 * form that writes parts of it back begins with this:
 * `const own = useRecord(accountNow, { onLoad: ({ shop }) => edit.take({ ...shop }) })`, and a `<record-view :of="own">`.
 */
export async function accountNow(): Promise<Answer<AccountRecord>> {
  const account = useJuser()
  const came = await account.JupdateUserInfo()
  return came && account.JuserInfo ? { data: account.JuserInfo } : { failed: '' }
}
