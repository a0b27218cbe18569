import { post } from '@/utils/call'

/** Leads and customers of the public pool go to a colleague. */
export const allocateLeads = (clueIDs: number[], accountID: number) =>
  post('clueV2/distributionClue', { clueIDs, accountID })
export const allocateCustomers = (customerIDs: number[], accountID: number) =>
  post('customer/distributionCustomer', { customerIDs, accountID })
