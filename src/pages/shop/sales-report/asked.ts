import { modelNamed, models } from '@/model/behaviour'
import { behaviourPeriods } from '@/model/report'
import { isRecord } from '@/utils/record'

/** What the report that opened this page wants to see; nothing when the address doesn't say it. */
export function askedIn(params = '') {
  const sent = parsed(params)
  if (!sent) return
  const model = modelNamed(sent.model)
  const { figures } = models[model]
  const numberIn = (key: string) => Number(sent[key]) || 0
  return {
    model,
    // Cards have one figure, whatever its place is called.
    index: figures[numberIn('index')] ? numberIn('index') : 0,
    scope: { departmentID: numberIn('departmentID'), subAccountID: numberIn('subAccountID') },
    dateType: behaviourPeriods.some(({ id }) => id === numberIn('dateType')) ? numberIn('dateType') : 1,
  }
}

function parsed(text: string) {
  try {
    const sent: unknown = JSON.parse(text)
    return isRecord(sent) ? sent : undefined
  } catch {
    return
  }
}
