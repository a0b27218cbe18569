import { emojiRead, utf16toEntities } from '@/utils/emoji'
import { fromJson, isRecord } from '@/utils/record'

interface ChatNews {
  event: string
  payload: Record<string, unknown>
}

/** Frames are text: a number for the type, then event and payload. */
export const writeFrame = (event: string, payload: object) => `4${utf16toEntities(JSON.stringify([event, payload]))}`

/** Undefined for frames without content; an empty event if the content is invalid. */
export function readFrame(frame: string): ChatNews | undefined {
  const start = frame.indexOf('[')
  if (start < 0) return undefined
  const silent: ChatNews = { event: '', payload: {} }
  const news = fromJson(frame.slice(start), emojiRead)
  if (frame.slice(0, start) !== '42' || !Array.isArray(news)) return silent
  const [event, payload]: unknown[] = news
  return { event: String(event), payload: isRecord(payload) ? payload : {} }
}
