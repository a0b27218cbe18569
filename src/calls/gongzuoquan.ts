import { dynamicsFrom } from '@/model/showcase'
import { post, read } from '@/utils/call'

/** The latest of what a store tells its customers, as its own page shows it. */
export const storeDynamics = (shop_id: number | undefined) =>
  read(dynamicsFrom, post('gongzuoquan/thelist', { page: 1, limit: 20, shop_id }, { success: 1 }))
