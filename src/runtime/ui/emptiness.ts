/** What is missing on an empty page. Each has an illustration in /static/empty. */
export type Missing =
  'activity' | 'car' | 'person' | 'order' | 'quote' | 'message' | 'script' | 'picture' | 'task' | 'note'

/** Button of an empty page. Opens `url` or, without one, emits `lead`. */
export interface Lead {
  text: string
  url?: string
}
