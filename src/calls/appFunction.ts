import { blankRelease, type Release } from '@/model/release'
import { recordLike } from '@/model/rows'
import type { Answer } from '@/runtime/answer'
import { allAt } from '@/utils/call'

export const releases = () => allAt((sent) => recordLike(blankRelease, sent), 'appFunction')

/** The server has no call for a single version. */
export async function release(id: number): Promise<Answer<Release>> {
  const all = await releases()
  if ('failed' in all) return all
  const found = all.data.find((one) => one.id === id)
  return found ? { data: found } : { failed: '数据不存在或已被删除' }
}
