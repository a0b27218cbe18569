import { gradesFrom, scoreChangesFrom } from '@/model/grade'
import { rewardTasksFrom } from '@/model/rewardTask'
import type { Answer } from '@/runtime/answer'
import { get, post, read, readAnyway } from '@/utils/call'

/** The account has seen what it was told about new points. */
export const readScoreTip = () => post('riskManagement/readTip', undefined, { quiet: true })

/** By what a store earns points, and how far it has got. */
export const rewardTasks = () => read(rewardTasksFrom, get('riskManagement'))

/** Who is refused sees nothing, as a store without any; only a lost answer is worth another try. */
async function orNone<Of>(coming: Promise<Answer<Of>>, none: Of): Promise<Answer<Of>> {
  const answer = await coming
  return 'failed' in answer && !answer.lost ? { data: none } : answer
}

/** The grades of the platform, and which one the store has. */
export const storeGrades = () =>
  orNone(readAnyway(gradesFrom, 'riskManagement/detail', undefined, { quiet: true }), gradesFrom(undefined))

/** The latest changes of the store's scores. */
export const scoreChanges = () =>
  orNone(readAnyway(scoreChangesFrom, 'riskManagement/scoreStatsList', { page: 1, limit: 100 }, { quiet: true }), [])
