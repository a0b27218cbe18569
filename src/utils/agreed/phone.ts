import { ability, simulate, chooseLocation, getClipboard, systemInfo } from '@/runtime/device'
import { ignoreUnhandled } from '../promise'

/** Use `systemInfo` of `runtime/device`. */
export const getSystemInfo = systemInfo
export const getPlatform = () => systemInfo().platform
export const isApp = () => true
export const isWeapp = () => false
export const isAliWeapp = () => false

/** Use `getClipboard` of `runtime/device`. */
export const getClipboardData = async () => ({ data: await getClipboard() })

/** Returns the place that the user chooses. Rejects if they cancel. Use `chooseLocation` of `runtime/device`. */
export const chooseLocaltion = (near: Parameters<typeof chooseLocation>[0]) => ignoreUnhandled(chooseLocation(near))

interface Login {
  errMsg: string
  authResult?: unknown
}

const login = ability('login', async (provider: string): Promise<Login> => {
  const outcome = await simulate({ title: '第三方登录', details: { 服务: provider } })
  return { errMsg: outcome === 'success' ? 'login:ok' : `login:${outcome}`, authResult: {} }
})

export async function providerLogin({ provider }: { provider: string }): Promise<unknown> {
  const { errMsg, authResult } = await login(provider)
  if (errMsg !== 'login:ok') throw '登录失败'
  return authResult
}

interface Authorisation {
  detail?: { errMsg?: string }
}

const isAllowed = (action: string) => (event: Authorisation | { val: Authorisation }) =>
  ('val' in event ? event.val : event).detail?.errMsg === `${action}:ok`

export const getPhoneNumberOk = isAllowed('getPhoneNumber')
export const getUserInfoOk = isAllowed('getUserInfo')
