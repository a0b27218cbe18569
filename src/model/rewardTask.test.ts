import { expect, test } from 'vitest'
import { rewardTasksFrom, shareOf, taskState } from './rewardTask'

const task = (total_score: number, max_score: number, location = '') => {
  const [made] = rewardTasksFrom({
    list: { ability: [{ name: '发布车源', total_score, max_score, location }] },
  }).ability
  if (!made) throw new Error('The task was dropped')
  return made
}

test.each([
  [3, 10, '/pages/a', 30, 'go'],
  [3, 10, '', 30, 'going'],
  [1, 3, '/pages/a', 33.33, 'go'],
  [10, 10, '/pages/a', 100, 'done'],
  [-2, 10, '', 0, 'going'],
  [0, 0, '/pages/a', 0, undefined],
  [5, 0, '/pages/a', 0, 'done'],
])('%i of %i points, done at "%s": %d %%, %s', (total, most, location, share, state) => {
  expect([shareOf(task(total, most, location)), taskState(task(total, most, location))]).toEqual([share, state])
})
