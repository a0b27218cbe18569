const SIGN_IN = '/pages/main/JLogin/JLogin'

/** The road from a new phone number to a store: nobody is signed in there yet. */
const road = new Set(
  [
    'main/JLogin',
    'main/JRegister',
    'login/create-join',
    'login/store-type',
    'login/identity-auth',
    'login/company-auth',
    'login/search-store',
    'login/apply-join',
    'login/audit-result',
    'login/JcompanyOperation',
    'shop/subAccountRegister',
    'common/webview',
    'common/parse',
  ].map((page) => `/pages/${page}/${page.split('/')[1]}`),
)

const closed = new Set([SIGN_IN, '/pages/main/guide/guide', '/pages/login/underMaintenance/underMaintenance'])

export const isForSignedOut = (address: string) => road.has(address.split('?')[0] ?? '')

/** What lies under a page that stands alone, after a reload or a link; nothing lies under sign-in itself. */
export function homeOf(route: string, home: string, isSignedIn: boolean): string | undefined {
  if (closed.has(route)) return undefined
  return isSignedIn ? home : SIGN_IN
}
