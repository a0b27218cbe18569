import { pooledLeads } from '@/calls/clueV2'
import { pooledCustomers } from '@/calls/customer'
import { order } from '@/components/lists/filter/filter'
import { useClaim } from './claim'
import { enteredBy } from './filters'
import { useLeadClaim } from './leadClaim'

/** Differences between the pools of leads and customers, which have no owner. */
export const pools = {
  clue: {
    title: '公共线索池',
    call: pooledLeads,
    order: order('创建时间', 'create_time'),
    create_source: enteredBy(),
    /** Event after which the pool has to be reloaded. */
    changed: 'refreshPublicClue',
    allocation: 'allocationClue',
    useClaim: useLeadClaim,
    add: '新增线索',
    form: { type: 'add' },
  },
  customer: {
    title: '客户公海',
    call: pooledCustomers,
    order: order('跟进时间', 'last_follow_time'),
    create_source: enteredBy('unmarks'),
    changed: 'refreshPublicCustomer',
    allocation: 'allocationCustomer',
    useClaim: (after: () => void) => useClaim({ trace: '70002', event: after }).run,
    add: '新增客户',
    form: { type: 'add', formType: 'customer' },
  },
} as const

export type Pool = keyof typeof pools
