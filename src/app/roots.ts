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

/** Whether a reload may come back to this page: the guide, sign-in and the maintenance notice decide for themselves. */
export function mayComeBack(address: string, isSignedIn: boolean): boolean {
  const route = address.split('?')[0] ?? ''
  return isSignedIn ? !closed.has(route) : road.has(route)
}

/** What lies under a page that was opened by a link; nothing lies under sign-in itself. */
export function homeOf(route: string, home: string, isSignedIn: boolean): string | undefined {
  if (closed.has(route)) return undefined
  return isSignedIn ? home : SIGN_IN
}
