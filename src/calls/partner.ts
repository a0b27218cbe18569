import { partnerFrom } from '@/model/rebate'
import { get, read } from '@/utils/call'

export const partner = (id: number) => read(partnerFrom, get('partner/info', { id }))
