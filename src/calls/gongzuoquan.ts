import { dynamicOf } from '@/model/showcase'
import { post, read, readRows, type Query } from '@/utils/call'
import { isRecord } from '@/utils/record'

const listIn = (sent: unknown) => (isRecord(sent) ? sent.list : undefined)

/** Posts on a store's own page. */
export const storeDynamics = (query: Query & { shop_id: number | undefined }) =>
  readRows(dynamicOf, read(listIn, post('gongzuoquan/thelist', query, { success: 1 })))
