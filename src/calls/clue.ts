import type { convertedLead } from '@/model/customerForm'
import { put } from '@/utils/call'

/** A lead becomes a customer, with all that its form says. */
export const convertToCustomer = (form: ReturnType<typeof convertedLead>) => put('clue/convertToCustomer', form)
