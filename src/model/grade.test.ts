import { expect, test } from 'vitest'
import { conditionOf, gradesFrom, ruleOf, scoreChangesFrom, signed } from './grade'

test('describes the conditions of each grade', () => {
  const limits = { ability: { symbol: '≥', score: 80 }, trust: { symbol: '≥', score: '85' } }
  const levelList = [{ id: 1, conditions: limits }, { id: 2, conditions: [] }, { id: 3, conditions: null }, { id: 4 }]
  const { info, levelList: grades } = gradesFrom({ info: { pool_level_id: '3', month_trust_score: '' }, levelList })
  expect(grades.map(conditionOf)).toEqual([
    '达成条件（能力分≥80或信任分≥85）',
    ...Array<string>(3).fill('达成条件（人工审核）'),
  ])
  expect(info).toEqual({ pool_level_id: 3, month_ability_score: 0, month_trust_score: 0 })
  expect(gradesFrom(null).levelList).toEqual([])
})

test.each([
  [
    { rating_identity_type: 'trust', identity: { is_plus: true }, score: 5, type_max_score: 20 },
    '+5',
    '信任分加分项: 20',
  ],
  [
    { rating_identity_type: 'ability', identity: { is_plus: false }, score: '-3', type_max_score: 10 },
    '-3',
    '能力分: 10',
  ],
  [{ rating_identity_type: 'other', identity: null, score: 0, type_max_score: 0 }, '0', ': 0'],
])('a change of score: %j', (sent, score, rule) => {
  const [change] = scoreChangesFrom({ list: { data: [sent] } })
  expect(change && [signed(change.score), ruleOf(change)]).toEqual([score, rule])
})
