import type { Conversation } from '@/model/chat'

/** Who is called so comes first, then who wrote it. The text means itself, whatever characters it is made of. */
export function findConversations(all: Conversation[], text: string): Conversation[] {
  if (!text) return all
  const holding = (field: 'contacts_name' | 'content') => all.filter((row) => row[field].includes(text))
  return [...new Set([...holding('contacts_name'), ...holding('content')])]
}
