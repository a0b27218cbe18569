import { useJuser } from './modules/Juser'

/**
 * The signed-in account as the server has it now. The phone's own copy may be older than what a colleague has saved, so a
 * form that writes parts of it back begins with this:
 * `const own = useRecord(accountNow, { onLoad: ({ shop }) => edit.take({ ...shop }) })`, and a `<record-view :of="own">`.
 */
export const accountNow = () => useJuser().JupdateUserInfo()
