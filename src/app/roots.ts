const SIGN_IN = '/pages/main/JLogin/JLogin'

/** Pages between registration and joining a store, where users aren't signed in yet. */
const onboardingPages = new Set(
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

const standalonePages = new Set([SIGN_IN, '/pages/main/guide/guide', '/pages/login/underMaintenance/underMaintenance'])

/**
 * Returns whether a reload may restore this page. Signed-in users don't return to the guide, sign-in or the
 * maintenance notice.
 */
export function isRestorable(address: string, isSignedIn: boolean): boolean {
  const route = address.split('?')[0] ?? ''
  return isSignedIn ? !standalonePages.has(route) : onboardingPages.has(route)
}

/** Returns the page to put below one that was opened by a link; undefined if it stands alone, as sign-in does. */
export function homeOf(route: string, home: string, isSignedIn: boolean): string | undefined {
  if (standalonePages.has(route)) return undefined
  return isSignedIn ? home : SIGN_IN
}
