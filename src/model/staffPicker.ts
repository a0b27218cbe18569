import type { Colleague, DepartmentStaff } from './staff'

export interface ChosenStaff {
  accountID: number
  name: string
  phone: string
  /** The boss has no department, and no picture here. */
  department?: string
  head_image?: string
  /** The purpose that the picker was opened for. */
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
    /** A staff account or its permissions have changed. */
    refreshYuangongInfo: undefined
    quitStaff: undefined
    /** The person in charge or the state of a trade or appointment has changed. */
    refreshXiansuoList: undefined
  }
}

type Event =
  'refreshMyCustomer' | 'refreshXiansuoList' | 'refreshPublicClue' | 'refreshPublicCustomer' | 'refreshClueBatch'

/** Action of the picker for the selected colleague. */
type PickerAction =
  | { does: 'emit'; event: 'staffObj' | 'authorityTransfer' | 'helpTheSingle' | 'nextHelpTheSingle' | 'followPeople' }
  | { does: 'allocate'; what: 'clue' | 'customer'; toast: string; eventID: string; events: Event[]; leave: number }
  | { does: 'transfer'; toast: string; events: Event[]; leave: number }

/** Depends on the `type` that the picker was opened with. From a details page, it also closes that page. */
export function pickerAction(type: string, subType = ''): PickerAction {
  if (type === 'partner' || type === 'all_order') return { does: 'emit', event: 'staffObj' }
  if (
    type === 'authorityTransfer' ||
    type === 'helpTheSingle' ||
    type === 'nextHelpTheSingle' ||
    type === 'followPeople'
  )
    return { does: 'emit', event: type }
  const isDetail = subType === 'detail'
  const leave = isDetail ? 2 : 1
  const batch: Event[] = isDetail ? [] : ['refreshClueBatch']
  const allocated = { does: 'allocate', toast: '分配成功', leave } as const
  if (type === 'allocationClue')
    return { ...allocated, what: 'clue', eventID: '70001', events: [...batch, 'refreshPublicClue'] }
  if (type === 'allocationCustomer')
    return { ...allocated, what: 'customer', eventID: '70002', events: [...batch, 'refreshPublicCustomer'] }
  const isCustomer = type === 'shop_customer'
  const events: Event[] = [isCustomer ? 'refreshMyCustomer' : 'refreshXiansuoList']
  return { does: 'transfer', toast: '转移成功', events, leave: isCustomer ? 2 : 1 }
}
