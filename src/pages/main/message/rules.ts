import type { Conversation } from '@/model/chat'

/** Matches in names come first, then those in messages. The text is no pattern: all characters are literal. */
export function findConversations(all: Conversation[], text: string): Conversation[] {
  if (!text) return all
  const holding = (field: 'contacts_name' | 'content') => all.filter((row) => row[field].includes(text))
  return [...new Set([...holding('contacts_name'), ...holding('content')])]
}
