import { reactive } from 'vue'
import { nobody, type ChatTarget } from '@/model/chat'
import { useRestored } from '@/runtime/pages'
import { useSocket } from '@/store'

/**
 * The chat partner that a page was opened for. Stays the same after a reload, or if another chat was opened on top.
 */
export function useChatPartner(): ChatTarget {
  const partner = useRestored('partner', reactive({ ...nobody }))
  if (!partner.contacts_id) Object.assign(partner, useSocket().chatObj)
  return partner
}
