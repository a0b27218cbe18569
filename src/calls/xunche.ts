import { termOf } from '@/model/choices'
import { allAt } from '@/utils/call'

export const validityTerms = () => allAt(termOf, 'xunche/termOfValidity')
