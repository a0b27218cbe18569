import { codeIn } from '@/model/code'
import { hasCode, platformActivityOf, signupDetailOf, signupOf, type Signup } from '@/model/platformActivity'
import type { Answer } from '@/runtime/answer'
import { get, read, readOne, readRows, rowsAt, set, type Query } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** The platform's campaigns that the store takes part in. */
export const platformActivities = (query: Query) => rowsAt(platformActivityOf, 'platformActivity', query)

/** Customers who take part through the store, and the total number of helpers. */
export async function campaignSignups(query: Query & { shop_activity_id: number | string | undefined }) {
  const answer = await get<unknown>('platformActivity/bargainList', query)
  if ('failed' in answer) return answer
  const sent = isRecord(answer.data) ? answer.data : {}
  const rows = await readRows(signupOf, Promise.resolve({ data: sent.list }))
  return { ...rows, helpers: Number(sent.total_help_count) || 0 }
}

/** The participation with this code. The server may send others as well. */
export async function signupWithCode(shop_activity_id: string | undefined, code: string): Promise<Answer<Signup>> {
  const answer = await campaignSignups({ shop_activity_id, code })
  if ('failed' in answer) return answer
  const found = answer.data.find(hasCode(code))
  return found ? { data: found } : { failed: '核销码不存在' }
}

export const campaignSignup = (signup_id: string | undefined) =>
  readOne(signupDetailOf, get('platformActivity/bargainDetail', { signup_id }), 'signup')

export const writeOffSignup = (signup_id: number, code: string) => set('platformActivity/writeOff', { signup_id, code })

export const campaignCode = (activity_id: string | undefined) =>
  read(codeIn, get('platformActivity/shareQrcode', { activity_id }, { quiet: true }))
