import type { ChatMessage } from './chat'

/** Emoji stand in the history as references, and some servers have encoded their "&" once more. */
export const shownText = (content: string): string =>
  content.replace(/&(?:amp;)+/g, '&').replace(/&#(\d{6});/g, (_, code) => String.fromCodePoint(Number(code)))

const PAUSE = 300

/** A time stands over the oldest message, after a pause, and where two came in the same second. */
export const hasTime = (message: ChatMessage, older?: ChatMessage): boolean => {
  const waited = older ? message.create_time - older.create_time : PAUSE
  return waited >= PAUSE || waited === 0
}

/** Notices in the middle of a chat, which nobody says. */
const NOTICES = ['comment', 'comment_finished', 'service', 'service_refuse', 'service_agree']

export const isNotice = ({ msg_type }: ChatMessage) => NOTICES.includes(msg_type)
