import type { Colleague, DepartmentStaff } from './staff'

/** A colleague as the staff picker hands him back. */
export interface ChosenStaff {
  accountID: number
  name: string
  phone: string
  /** Where he was listed; the boss stands above the departments and has no picture here. */
  department?: string
  head_image?: string
  /** What the picker was opened for. */
  type?: string
}

export const chosenStaff = ({ id, name, phone, head_image }: Colleague, department: DepartmentStaff): ChosenStaff => ({
  accountID: id,
  name,
  phone,
  department: department.name,
  head_image,
})

declare module '@/runtime/bus' {
  interface BusEvents {
    staffObj: ChosenStaff
    authorityTransfer: ChosenStaff
    helpTheSingle: ChosenStaff
    nextHelpTheSingle: ChosenStaff
    followPeople: ChosenStaff
    /** Staff or departments have changed. */
    refreshAccountList: undefined
    /** A department was added. */
    refreshDepartment: undefined
    /** A staff account or what it may do has changed. */
    refreshYuangongInfo: undefined
    /** Somebody has left the store. */
    quitStaff: undefined
    /** Who looks after a trade or a viewing, or how it stands, has changed. */
    refreshXiansuoList: undefined
  }
}

type Event =
  'refreshMyCustomer' | 'refreshXiansuoList' | 'refreshPublicClue' | 'refreshPublicCustomer' | 'refreshClueBatch'

/** What the picker does with the colleague that was chosen. */
type StaffErrand =
  | { does: 'tell'; event: 'staffObj' | 'authorityTransfer' | 'helpTheSingle' | 'nextHelpTheSingle' | 'followPeople' }
  | { does: 'allocate'; what: 'clue' | 'customer'; done: string; trace: string; events: Event[]; leave: number }
  | { does: 'transfer'; done: string; events: Event[]; leave: number }

/** By the `type` with which the picker was opened; from a detail page it goes back past that page. */
export function errandOf(type: string, subType = ''): StaffErrand {
  if (type === 'partner' || type === 'all_order') return { does: 'tell', event: 'staffObj' }
  if (
    type === 'authorityTransfer' ||
    type === 'helpTheSingle' ||
    type === 'nextHelpTheSingle' ||
    type === 'followPeople'
  )
    return { does: 'tell', event: type }
  const isDetail = subType === 'detail'
  const leave = isDetail ? 2 : 1
  const batch: Event[] = isDetail ? [] : ['refreshClueBatch']
  const allocated = { does: 'allocate', done: '分配成功', leave } as const
  if (type === 'allocationClue')
    return { ...allocated, what: 'clue', trace: '70001', events: [...batch, 'refreshPublicClue'] }
  if (type === 'allocationCustomer')
    return { ...allocated, what: 'customer', trace: '70002', events: [...batch, 'refreshPublicCustomer'] }
  const isCustomer = type === 'shop_customer'
  const events: Event[] = [isCustomer ? 'refreshMyCustomer' : 'refreshXiansuoList']
  return { does: 'transfer', done: '转移成功', events, leave: isCustomer ? 2 : 1 }
}
