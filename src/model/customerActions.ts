import { isOwner, type Customer, type Viewer } from './customer'

export type CustomerAction =
  | 'toCallPhone'
  | 'customerFollowForm'
  | 'orderForm'
  | 'agentPoster'
  | 'editInfo'
  | 'selStaffManagement'
  | 'recycle'
  | 'allocation'
  | 'delete'
  | 'receive'

export type LeadAction =
  'toCallPhone' | 'clueFollowForm' | 'editClue' | 'appointment' | 'recycle' | 'allocation' | 'delete' | 'receive'

type Owned = Pick<Customer, 'sub_account_id'>

/** `more` is collapsed at first. */
export function customerActions(
  customer: Owned,
  viewer: Viewer,
  fromPool: boolean,
): { always: CustomerAction[]; more: CustomerAction[] } {
  const only = (...always: CustomerAction[]) => ({ always, more: [] })
  // The customer may have returned to the pool since the page was opened.
  const isPooled = fromPool || !customer.sub_account_id
  if (isPooled && viewer.isBoss) return only('allocation', 'delete', 'receive')
  if (isPooled) return isOwner(customer, viewer) ? only() : only('receive')
  if (!isOwner(customer, viewer)) return viewer.isBoss ? only('toCallPhone', 'recycle') : only('toCallPhone')
  return {
    always: ['toCallPhone', 'customerFollowForm', 'orderForm'],
    more: ['agentPoster', 'editInfo', 'selStaffManagement', ...(viewer.isBoss ? (['recycle'] as const) : [])],
  }
}

/** `type` is the list that the lead was opened from: "myData" for own leads, "subData" for those of subordinates. */
export function leadActions({ isBoss }: Viewer, fromPool: boolean, type?: string): LeadAction[] {
  if (fromPool) return isBoss ? ['allocation', 'delete', 'receive'] : ['receive']
  if (type === 'subData' && isBoss) return ['toCallPhone', 'recycle']
  if (type !== 'myData') return []
  return ['toCallPhone', 'clueFollowForm', 'editClue', 'appointment', ...(isBoss ? (['recycle'] as const) : [])]
}
