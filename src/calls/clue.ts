import { put } from '@/utils/call'

/** A lead becomes a customer, with all that its form says. */
export const convertToCustomer = (form: object) => put('clue/convertToCustomer', form)
