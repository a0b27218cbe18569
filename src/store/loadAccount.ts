import { useJuser } from './modules/Juser'

/**
 * Loads the signed-in account. Forms that write parts of it back start with it, as the phone's copy may be outdated.
 *
 * @example
 * const own = useRecord(loadAccount, { onLoad: ({ shop }) => edit.fill({ ...shop }) })
 * // <record-view :of="own">
 */
export const loadAccount = () => useJuser().JupdateUserInfo()
