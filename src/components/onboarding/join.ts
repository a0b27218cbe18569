import type { StoreRow } from '@/model/store'

export interface JoinForm {
  name: string
  join_shop_id: StoreRow['id'] | ''
  head_image: string
}

export const emptyJoin: JoinForm = { name: '', join_shop_id: '', head_image: '' }
