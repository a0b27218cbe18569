import { gradesFrom, scoreChangesFrom } from '@/model/grade'
import { rewardTasksFrom } from '@/model/rewardTask'
import { unlessRefused } from '@/runtime/answer'
import { get, post, read, readAnyCode } from '@/utils/call'

/** Marks the message about new points as read. */
export const readScoreTip = () => post('riskManagement/readTip', undefined, { quiet: true })

/** Tasks that earn points, with the store's progress. */
export const rewardTasks = () => read(rewardTasksFrom, get('riskManagement'))

/** The platform's grades, and the store's current one. */
export const storeGrades = () =>
  unlessRefused(readAnyCode(gradesFrom, 'riskManagement/detail', undefined, { quiet: true }), gradesFrom(undefined))

export const scoreChanges = () =>
  unlessRefused(
    readAnyCode(scoreChangesFrom, 'riskManagement/scoreStatsList', { page: 1, limit: 100 }, { quiet: true }),
    [],
  )
