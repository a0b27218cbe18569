import { recordLike, rowsLike } from './rows'

const blankLimit = { symbol: '', score: '' }

/** A level in the platform's rating of stores. */
const blankGrade = {
  id: 0,
  name: '',
  level_type_text: '',
  img_path: '',
  /** Benefits, as HTML. */
  desc: '',
  /** Required scores; blank if the platform decides case by case. */
  conditions: { ability: blankLimit, trust: blankLimit },
  tips: '',
}

export type Grade = typeof blankGrade

/** All grades, and the store's current one. */
const blankGrades = {
  info: { pool_level_id: 0, month_ability_score: 0, month_trust_score: 0 },
  levelList: [blankGrade],
}

export type Grades = typeof blankGrades

export const gradesFrom = (sent: unknown): Grades => {
  const { levelList, ...grades } = recordLike({ ...blankGrades, levelList: [] as unknown[] }, sent)
  return { ...grades, levelList: rowsLike(blankGrade, levelList) }
}

export function conditionOf({ conditions: { ability, trust } }: Grade): string {
  if (!ability.score && !trust.score) return '达成条件（人工审核）'
  return `达成条件（能力分${ability.symbol}${ability.score}或信任分${trust.symbol}${trust.score}）`
}

const blankChange = {
  identity: { name: '', is_plus: false },
  score: '',
  remark: '',
  rating_identity_type: '',
  /** Maximum score of this rule. */
  type_max_score: '',
  create_time: 0,
}

export type ScoreChange = typeof blankChange

export const scoreChangesFrom = (sent: unknown): ScoreChange[] =>
  rowsLike(blankChange, recordLike({ list: { data: [] as unknown[] } }, sent).list.data)

export const signed = (score: string): string => (Number(score) > 0 ? `+${score}` : score)

const kinds = new Map([
  ['ability', '能力分'],
  ['trust', '信任分'],
])

export const ruleOf = ({ rating_identity_type, identity, type_max_score }: ScoreChange): string =>
  `${kinds.get(rating_identity_type) ?? ''}${identity.is_plus ? '加分项' : ''}: ${type_max_score}`
