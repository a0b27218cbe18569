import type { Customer } from '@/model/customer'
import { jumpToPage } from '@/utils/url'

const pages = {
  lead: { url: '/pages/management/clueDetail/clueDetail', own: 'myData', other: 'subData' },
  customer: { url: '/pages/management/customerDetail/customerDetail', own: 'mine', other: 'under' },
} as const

/** Opens the page of a customer or lead from outside its lists. The actions there depend on `whose`. */
export function openCustomer(
  { id, is_temporary }: Pick<Customer, 'id' | 'is_temporary'>,
  whose: 'own' | 'other' | 'pool',
  preview?: Customer,
) {
  const { url, ...types } = pages[is_temporary ? 'lead' : 'customer']
  const data = whose === 'pool' ? { id, isPublic: true } : { id, type: types[whose] }
  void jumpToPage({ url, data, preview })
}
