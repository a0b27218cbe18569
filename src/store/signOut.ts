import { closeChatLine } from '@/calls/communication'
import { endToken } from '@/calls/signOut'
import { storage } from '@/runtime/device'
import { currentRoute, relaunch } from '@/runtime/pages'
import { showTips } from '@/utils'
import { sameSession } from '@/utils/session'
import { useUser } from './modules/user'

/** The chat connection as a sign-out meets it. The chat module puts its own here. */
export const chat = { isOpen: () => false, close: () => {} }

export interface SignOutOptions {
  /** Gives up the chat connection first, open or not. */
  leaveChat?: boolean
  /** Says nothing when the server refuses. */
  quiet?: boolean
  /** The server no longer takes the token: this phone forgets the account whatever the server answers. */
  forced?: boolean
  /** Milliseconds in which a message can still be read. */
  relaunchAfter?: number
}

const SIGN_IN_PAGE = '/pages/main/JLogin/JLogin'

/** The token that the server was last asked to end; its refusal needs no second request. */
let asked = ''

/** Signs out on the server, then here, and opens the sign-in page. When the server refuses, the account stays. */
export async function signOut(
  forget: () => void,
  { forced = false, leaveChat = forced && chat.isOpen(), quiet = false, relaunchAfter = 0 }: SignOutOptions = {},
) {
  const same = sameSession()

  if (leaveChat) {
    chat.close()
    const closing = closeChatLine()
    // Without a session the page on the screen is dead: the sign-in page must not wait for this.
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

  // Left open, it would bring the next account the messages of this one.
  chat.close()
  forget()
  useUser().logoutUser()
  if (relaunchAfter) await new Promise((resolve) => setTimeout(resolve, relaunchAfter))
  // What is being typed on the sign-in page stays, and so does a new session that has begun meanwhile.
  if (currentRoute() === SIGN_IN_PAGE || storage.text('Jtoken')) return
  await relaunch(SIGN_IN_PAGE).catch(() => {})
}

let ending: Promise<void> | undefined

/** Many calls can be refused at once: the session ends once. */
export const endSession = (forget: () => void, how?: Pick<SignOutOptions, 'relaunchAfter'>) =>
  (ending ??= signOut(forget, { ...how, forced: true }).finally(() => (ending = undefined)))
