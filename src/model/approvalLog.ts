import { recordLike } from './rows'

/**
 * A step of headquarters' approval of an order. The defaults are values that the server never sends, as 0 has a
 * meaning.
 */
const blankLogStep = {
  id: 0,
  display_name: '',
  state: -1,
  action_name: '',
  approval: -2,
  participant_name: '',
  participant_profile_photo_url: '',
  item_comment: '',
  finish_time: 0,
}

export type LogStep = typeof blankLogStep

export const logStepOf = (sent: unknown) => recordLike(blankLogStep, sent)

/** The first step, taken by the store. */
export const APPLICATION = '店总申请'
const WAITING = 0

interface Label {
  text: string
  colour: string
}

const green = '#57D97B'
const red = '#fc5b31'
const blue = '#1b89ee'

export const submitted: Label = { text: '提交', colour: green }
export const ended: Label = { text: '已结束', colour: green }

const verdicts: Record<number, Label> = {
  1: { text: '同意', colour: green },
  0: { text: '不同意', colour: red },
  [-1]: { text: '审批人还未处理/取消节点', colour: '#ff9f02' },
}

/** Decision of the person in charge. */
export function decisionOf({ display_name, state, approval }: LogStep): Label | undefined {
  if (display_name === APPLICATION) {
    if (state === WAITING) return { text: '待处理', colour: blue }
    return state === 2 || state === 3 ? submitted : undefined
  }
  if (state === WAITING) return { text: '等待中', colour: blue }
  return state === 1 || state === 2 ? verdicts[approval] : undefined
}

export const outcomeOf = ({ action_name }: LogStep): Label | undefined =>
  ({ Submit: { text: '已审批', colour: green }, Reject: { text: '已驳回', colour: red } })[action_name]

/** Icon of a step. */
export function stepIcon({ display_name, state, action_name }: LogStep): 'suc' | 'back' | 'wait' | undefined {
  if (action_name === 'Submit' || (display_name === APPLICATION && state === 2)) return 'suc'
  if (action_name === 'Reject') return 'back'
  return state === WAITING ? 'wait' : undefined
}
