import type { Paged } from '@/utils/answer'
import { request } from '@/utils/request'
import { queryString } from '@/utils/url/codec'

export interface StoreRow {
  id: number | string
  name: string
}

export interface JoinForm {
  name: string
  join_shop_id: StoreRow['id']
  head_image: string
}

export const emptyJoin: JoinForm = { name: '', join_shop_id: '', head_image: '' }

export const findStores = (keyword: string, limit: number) =>
  request<Paged<StoreRow>>({
    url: `/apishop/auth/shopList?${queryString({ page: 1, limit, keyword })}`,
    method: 'GET',
  })

export const askToJoin = ({ name, join_shop_id, head_image }: JoinForm) =>
  request({ url: '/apishop/auth/joinToShop', method: 'POST', data: { name, join_shop_id, head_image } })
