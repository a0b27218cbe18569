import { ershoucheOf } from '@/model/ershouche'
import { post, postForOne, read } from '@/utils/call'

/** A private person's car that was passed to the store. */
export const ershouche = (ershou_id: string) => read(ershoucheOf, post('ershouche/detail', { ershou_id }))

const NOT_CHANGED = '修改失败'
export const setTradeState = (ershou_id: number, jiaoyi_status: string) =>
  postForOne('ershouche/edit_status', { jiaoyi_status, ershou_id }, NOT_CHANGED)
export const setSaleRemark = (ershou_id: number, remark: string) =>
  postForOne('ershouche/edit_remark', { remark, ershou_id }, NOT_CHANGED)
