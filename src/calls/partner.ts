import { partnerFrom } from '@/model/rebate'
import { get, readOne } from '@/utils/call'

export const partner = (id: number) => readOne(partnerFrom, get('partner/info', { id }))
