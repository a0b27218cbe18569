import { massMessagesOf } from '../../server/areas/batchsend'
import { materialsOf } from '../../server/areas/material'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => ({
  '/pages/management/messageDetail/messageDetail': { id: massMessagesOf(world)[0]?.id },
  '/pages/management/fodderDetail/fodderDetail': { id: materialsOf(world)[0]?.id },
  '/pages/marketing/systemMessage/systemMessage': {
    item: { contacts_notice_type: 'system', contacts_name: '系统通知' },
  },
})
