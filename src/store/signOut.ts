import { closeChatLine } from '@/calls/communication'
import { endToken } from '@/calls/signOut'
import { storage } from '@/runtime/device'
import { currentRoute, relaunch } from '@/runtime/pages'
import { sameSession } from '@/utils/session'
import { showTips } from '@/utils/system'
import { useUser } from './modules/user'

/** Set by the socket store, which can't be imported here without a cycle. */
export const chat = { isOpen: () => false, close: () => {} }

export interface SignOutOptions {
  /** Closes the chat connection on the server first. */
  leaveChat?: boolean
  /** Shows no message if the server refuses. */
  quiet?: boolean
  /** The token is invalid: sign out locally, whatever the server answers. */
  forced?: boolean
  /** Milliseconds before the sign-in page opens, to leave time for a message. */
  relaunchAfter?: number
}

const SIGN_IN_PAGE = '/pages/main/JLogin/JLogin'

/** The last token that the server was asked to end: a refusal needs no second request. */
let asked = ''

/**
 * Signs out on the server, then locally, and opens the sign-in page. If the server refuses, the user stays signed in.
 */
export async function signOut(
  forget: () => void,
  { forced = false, leaveChat = forced && chat.isOpen(), quiet = false, relaunchAfter = 0 }: SignOutOptions = {},
) {
  const same = sameSession()

  if (leaveChat) {
    chat.close()
    const closing = closeChatLine()
    // The session is over: open the sign-in page without waiting.
    if (!forced) await closing
    if (!same()) return
  }
  const token = storage.text('Jtoken')
  if (!forced) {
    asked = token
    const answer = await endToken()
    if (!same()) return
    if ('failed' in answer) {
      if (!quiet) showTips(answer.failed || '退出登录失败，请稍后再试')
      return
    }
  } else if (storage.get('JisLogin') === true && asked !== token) {
    void endToken()
  }

  // An open connection would bring this account's messages to the next one.
  chat.close()
  forget()
  useUser().logoutUser()
  if (relaunchAfter) await new Promise((resolve) => setTimeout(resolve, relaunchAfter))
  // Keep the input on the sign-in page, and a session started meanwhile.
  if (currentRoute() === SIGN_IN_PAGE || storage.text('Jtoken')) return
  await relaunch(SIGN_IN_PAGE).catch(() => {})
}

let ending: Promise<void> | undefined

/** Several requests can be refused at once: sign out only once. */
export const endSession = (forget: () => void, options?: Pick<SignOutOptions, 'relaunchAfter'>) =>
  (ending ??= signOut(forget, { ...options, forced: true }).finally(() => (ending = undefined)))
