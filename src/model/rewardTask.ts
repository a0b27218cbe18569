import { fixed, numberOf } from './money'
import { recordLike, rowsLike } from './rows'

/** Something that a store does in the app to earn points. */
const blankTask = {
  name: '',
  icon_path: '',
  tip: '',
  desc: '',
  /** Earned so far; below zero where points were taken off. */
  total_score: 0,
  /** The most that it can bring; 0 without a limit. */
  max_score: 0,
  /** The page where it is done. */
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

/** How much of a task is earned, in per cent, with at most two decimals. */
export const shareOf = ({ total_score, max_score }: RewardTask): number =>
  max_score > 0 ? numberOf(fixed((Math.max(total_score, 0) / max_score) * 100)) : 0

/** What can still be done about it. A task without a limit is done once it has brought points. */
export function taskState({ total_score, max_score, location }: RewardTask): 'go' | 'going' | 'done' | undefined {
  if (max_score <= 0) return total_score > 0 ? 'done' : undefined
  if (total_score >= max_score) return 'done'
  return location ? 'go' : 'going'
}
