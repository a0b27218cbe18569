import { expect, test } from 'vitest'
import { decisionOf, logStepOf, outcomeOf, stepIcon } from './approvalLog'

test.each([
  [{ display_name: '财务审核', state: 0 }, 'wait', '等待中', undefined],
  [{ display_name: '财务审核', state: 2, approval: 1, action_name: 'Submit' }, 'suc', '同意', '已审批'],
  [{ display_name: '财务审核', state: 1, approval: 0, action_name: 'Reject' }, 'back', '不同意', '已驳回'],
  [{ display_name: '财务审核', state: 2, approval: -1 }, undefined, '审批人还未处理/取消节点', undefined],
  [{ display_name: '财务审核', state: 2, approval: null }, undefined, undefined, undefined],
  [{ display_name: '店总申请', state: 0 }, 'wait', '待处理', undefined],
  [{ display_name: '店总申请', state: 2 }, 'suc', '提交', undefined],
  [{ display_name: '店总申请', state: 3, approval: 0 }, undefined, '提交', undefined],
])('a step of the approval: %j', (sent, sign, answer, outcome) => {
  const step = logStepOf(sent)
  expect([stepIcon(step), decisionOf(step)?.text, outcomeOf(step)?.text]).toEqual([sign, answer, outcome])
})
