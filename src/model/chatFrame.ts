import { emojiRead, utf16toEntities } from '@/utils/emoji'
import { fromJson, isRecord } from '@/utils/record'

interface ChatNews {
  event: string
  payload: Record<string, unknown>
}

/** Frames are text: a number that says what follows, then the event and what it tells. */
export const writeFrame = (event: string, payload: object) => `4${utf16toEntities(JSON.stringify([event, payload]))}`

/** Nothing for a frame without content. What can't be read is news all the same, but says nothing. */
export function readFrame(frame: string): ChatNews | undefined {
  const start = frame.indexOf('[')
  if (start < 0) return undefined
  const silent: ChatNews = { event: '', payload: {} }
  const news = fromJson(frame.slice(start), emojiRead)
  if (frame.slice(0, start) !== '42' || !Array.isArray(news)) return silent
  const [event, payload]: unknown[] = news
  return { event: String(event), payload: isRecord(payload) ? payload : {} }
}
