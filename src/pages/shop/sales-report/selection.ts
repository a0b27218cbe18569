import { reportTypeOf, reportTypes } from '@/model/behaviour'
import { behaviourPeriods } from '@/model/report'
import { isRecord } from '@/utils/record'

/** Parses the selection passed by the report; undefined if it is invalid. */
export function parseSelection(params = '') {
  const sent = parsed(params)
  if (!sent) return
  const model = reportTypeOf(sent.model)
  const { figures } = reportTypes[model]
  const numberIn = (key: string) => Number(sent[key]) || 0
  return {
    model,
    // Cards have only one figure, whatever the index.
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
