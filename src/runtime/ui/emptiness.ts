/** What an empty page has none of; each has its drawing under /static/empty. */
export type Missing =
  'activity' | 'car' | 'person' | 'order' | 'quote' | 'message' | 'script' | 'picture' | 'task' | 'note'

/** The way to what is missing: a page or, without `url`, what the tap does (`@lead`). */
export interface Lead {
  text: string
  url?: string
}
