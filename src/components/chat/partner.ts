import { reactive } from 'vue'
import { nobody, type ChatTarget } from '@/model/chat'
import { useRestored } from '@/runtime/pages'
import { useSocket } from '@/store'

/** The partner that a page was opened for: the same after a reload, and when another chat was open on top meanwhile. */
export function useChatPartner(): ChatTarget {
  const partner = useRestored('partner', reactive({ ...nobody }))
  if (!partner.contacts_id) Object.assign(partner, useSocket().chatObj)
  return partner
}
