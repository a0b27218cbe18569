import { fixed, numberOf } from './money'
import { recordLike, rowsLike } from './rows'

/** A task that earns a store points. */
const blankTask = {
  name: '',
  icon_path: '',
  tip: '',
  desc: '',
  /** Points so far; negative after deductions. */
  total_score: 0,
  /** Maximum points; 0 without a limit. */
  max_score: 0,
  /** Page where the task is done. */
  location: '',
}

export type RewardTask = typeof blankTask

export interface RewardTasks {
  ability: RewardTask[]
  trust: RewardTask[]
}

export function rewardTasksFrom(sent: unknown): RewardTasks {
  const { list } = recordLike({ list: { ability: [] as unknown[], trust: [] as unknown[] } }, sent)
  return { ability: rowsLike(blankTask, list.ability), trust: rowsLike(blankTask, list.trust) }
}

/** Progress in percent, with up to two decimals. */
export const shareOf = ({ total_score, max_score }: RewardTask): number =>
  max_score > 0 ? numberOf(fixed((Math.max(total_score, 0) / max_score) * 100)) : 0

/** A task without a limit is done once it has earned points. */
export function taskState({ total_score, max_score, location }: RewardTask): 'go' | 'going' | 'done' | undefined {
  if (max_score <= 0) return total_score > 0 ? 'done' : undefined
  if (total_score >= max_score) return 'done'
  return location ? 'go' : 'going'
}
