import { codeIn } from '@/model/code'
import { hasCode, platformActivityOf, signupDetailOf, signupOf, type Signup } from '@/model/platformActivity'
import type { Answer } from '@/runtime/answer'
import { get, read, readOne, readRows, rowsAt, set, type Query } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** The campaigns of the platform in which the store takes part. */
export const platformActivities = (query: Query) => rowsAt(platformActivityOf, 'platformActivity', query)

/** Who has signed up with the store, and how many have helped them in all. */
export async function campaignSignups(query: Query & { shop_activity_id: number | string | undefined }) {
  const answer = await get<unknown>('platformActivity/bargainList', query)
  if ('failed' in answer) return answer
  const sent = isRecord(answer.data) ? answer.data : {}
  const rows = await readRows(signupOf, Promise.resolve({ data: sent.list }))
  return { ...rows, helpers: Number(sent.total_help_count) || 0 }
}

/** The one sign-up that a code names, whatever else the server sends with it. */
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
