/** What is missing on an empty page. Each has an illustration in /static/empty. */
export type MissingThing =
  'activity' | 'car' | 'person' | 'order' | 'quote' | 'message' | 'script' | 'picture' | 'task' | 'note'

/** Button of an empty page. Opens `url` or, without one, emits `action`. */
export interface EmptyAction {
  text: string
  url?: string
}
