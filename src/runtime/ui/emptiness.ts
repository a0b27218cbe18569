/** What an empty page has none of; each has its drawing under /static/empty. */
export type Missing =
  'activity' | 'car' | 'person' | 'order' | 'quote' | 'message' | 'script' | 'picture' | 'task' | 'note'

/** The page on which that changes; without an address, who draws the list hears `lead`. */
export interface Lead {
  text: string
  url?: string
}
