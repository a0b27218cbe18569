import { rewardTasksFrom } from '@/model/rewardTask'
import { get, post, read } from '@/utils/call'

/** The account has seen what it was told about new points. */
export const readScoreTip = () => post('riskManagement/readTip', undefined, { quiet: true })

/** By what a store earns points, and how far it has got. */
export const rewardTasks = () => read(rewardTasksFrom, get('riskManagement'))
