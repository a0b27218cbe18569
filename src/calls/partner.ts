import { partnerFrom } from '@/model/partner'
import { get, readOne } from '@/utils/call'

export const partner = (id: number) => readOne(partnerFrom, get('partner/info', { id }))
