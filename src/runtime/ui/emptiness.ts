/** What an empty page has none of; each has its drawing under /static/empty. */
export type Missing = 'car' | 'person' | 'order' | 'quote' | 'message' | 'script' | 'picture' | 'task' | 'note'

/** The page on which that changes. */
export interface Lead {
  text: string
  url: string
}
