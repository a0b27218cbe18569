import { leadInfo } from '@/calls/clueV2'
import { customerInfo } from '@/calls/customer'
import { customerContact, leadContact, type Customer, type Viewer } from '@/model/customer'
import { customerActions, leadActions } from '@/model/customerActions'
import type { PageLink } from '@/utils/url'

/** From where a page was opened. */
export interface Opened {
  fromPool: boolean
  /** For leads: "myData" for the user's own, "subData" for those of subordinates. */
  type?: string | undefined
}

/** Differences between the pages of customers and leads. */
export const kinds = {
  customer: {
    title: '客户详情',
    info: customerInfo,
    contact: (customer: Customer, viewer: Viewer) => customerContact(customer, viewer),
    actions: (customer: Customer, viewer: Viewer, { fromPool }: Opened) => customerActions(customer, viewer, fromPool),
    followForm: (id: number | string): PageLink => ({
      url: '/pages/management/customerFollowForm/customerFollowForm',
      data: { customerID: id },
    }),
    /** Events that the page listens to (`changed`, `followed`) or emits for the lists (`own`, `pool`). */
    changed: 'refreshCustomerDetail',
    followed: 'refreshCustomerFollow',
    own: 'refreshMyCustomer',
    pool: 'refreshPublicCustomer',
    allocation: 'allocationCustomer',
    claimTrace: '70002',
    recycle: { title: '确定要对该客户回收？', content: '该客户将会直接回收至客户公海' },
    deletion: { content: '确定删除该客户?' },
  },
  lead: {
    title: '线索详情',
    info: leadInfo,
    contact: (lead: Customer, viewer: Viewer, { fromPool }: Opened) => leadContact(lead, viewer, fromPool),
    actions: (_: Customer, viewer: Viewer, { fromPool, type }: Opened) => ({
      always: leadActions(viewer, fromPool, type),
      more: [],
    }),
    followForm: (id: number | string): PageLink => ({
      url: '/pages/management/clueFollowForm/clueFollowForm',
      data: { id },
    }),
    changed: 'refreshClueDetail',
    followed: 'refreshClueFollow',
    own: 'refreshClue',
    pool: 'refreshPublicClue',
    allocation: 'allocationClue',
    claimTrace: '70001',
    recycle: { title: '确定要对该条线索回收？', content: '该条线索将会直接收回到公共线索池' },
    deletion: { content: '确定删除该线索?' },
  },
} as const

export type Kind = keyof typeof kinds
