import { isRecord } from '@/utils/record'
import { listFrom, recordLike } from './rows'
import { sourceOf, type Source } from './source'

const blankStoreHome = {
  id: 0,
  name: '',
  shop_head_image: '',
  main_business: '',
  /** Out of five. */
  shopstar: 0,
  comments_people_count: 0,
  authentication_type: 0,
  guarantee_order_count: 0,
  createtime: 0,
  business_count: 0,
  resource_count: 0,
}

/** A provider's store, on its own page. */
export type StoreHome = typeof blankStoreHome & {
  latest_business?: { id: number; content: string; updatetime: number }
  latest_resource: Source[]
}

export const storeHomeFrom = (sent: unknown): StoreHome => {
  const { latest_business: post, latest_resource: sources, ...store } = isRecord(sent) ? sent : {}
  return {
    ...recordLike(blankStoreHome, store),
    latest_business: isRecord(post) ? recordLike({ id: 0, content: '', updatetime: 0 }, post) : undefined,
    latest_resource: listFrom(sources).filter(isRecord).map(sourceOf),
  }
}

/** Number of dealers who rated a store. */
export const ratedBy = (count: number | string | undefined) =>
  Number(count) > 0 ? `来自${count}个车商评分` : '暂无评分'
