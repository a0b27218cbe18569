import { gradesFrom, scoreChangesFrom } from '@/model/grade'
import { rewardTasksFrom } from '@/model/rewardTask'
import type { Answer } from '@/runtime/answer'
import { get, post, read, readAnyCode } from '@/utils/call'

/** Marks the message about new points as read. */
export const readScoreTip = () => post('riskManagement/readTip', undefined, { quiet: true })

/** Tasks that earn points, with the store's progress. */
export const rewardTasks = () => read(rewardTasksFrom, get('riskManagement'))

/** Treats a refusal as an empty result. Only lost responses are worth a retry. */
async function orNone<Of>(coming: Promise<Answer<Of>>, none: Of): Promise<Answer<Of>> {
  const answer = await coming
  return 'failed' in answer && !answer.unconfirmed ? { data: none } : answer
}

/** The platform's grades, and the store's current one. */
export const storeGrades = () =>
  orNone(readAnyCode(gradesFrom, 'riskManagement/detail', undefined, { quiet: true }), gradesFrom(undefined))

export const scoreChanges = () =>
  orNone(readAnyCode(scoreChangesFrom, 'riskManagement/scoreStatsList', { page: 1, limit: 100 }, { quiet: true }), [])
