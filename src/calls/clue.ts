import type { convertedLead } from '@/model/customerForm'
import { putOnce } from '@/utils/call'

export const convertToCustomer = (form: ReturnType<typeof convertedLead>) =>
  putOnce(/已转为客户/, 'clue/convertToCustomer', form)
