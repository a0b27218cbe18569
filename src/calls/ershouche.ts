import { ershoucheOf, type Ershouche } from '@/model/ershouche'
import type { Answer } from '@/runtime/answer'
import { postFor, postForOne } from '@/utils/call'

/** A private seller's car that was assigned to the store. */
export async function ershouche(ershou_id: string): Promise<Answer<Ershouche | undefined>> {
  const { sent, ...answer } = await postFor({}, 'ershouche/detail', { ershou_id })
  const car = ershoucheOf(sent)
  return car || !('failed' in answer) ? { data: car } : answer
}

export const setTradeState = (ershou_id: number, jiaoyi_status: string) =>
  postForOne('ershouche/edit_status', { jiaoyi_status, ershou_id }, { unsafeToRepeat: false })
export const setSaleRemark = (ershou_id: number, remark: string) =>
  postForOne('ershouche/edit_remark', { remark, ershou_id }, { unsafeToRepeat: false })
