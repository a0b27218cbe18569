import type { ChatMessage } from './chat'

/** The history contains emoji as entities, and some servers have encoded their "&" again. */
export const shownText = (content: string): string =>
  content.replace(/&(?:amp;)+/g, '&').replace(/&#(\d{6});/g, (_, code) => String.fromCodePoint(Number(code)))

const MIN_PAUSE = 300

/** The time is shown above the oldest message, after a pause, and between messages of the same second. */
export const hasTime = (message: ChatMessage, older?: ChatMessage): boolean => {
  const waited = older ? message.create_time - older.create_time : MIN_PAUSE
  return waited >= MIN_PAUSE || waited === 0
}

/** Types that are shown as notices in the middle of the chat. */
const NOTICES = ['comment', 'comment_finished', 'service', 'service_refuse', 'service_agree']

export const isNotice = ({ msg_type }: ChatMessage) => NOTICES.includes(msg_type)
