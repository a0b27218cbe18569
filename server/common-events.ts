import type { EventField, SimulatedEvent } from './events'
import { payment } from './payments'
import type { World } from './world'

export const accountField: EventField = { name: 'account', label: '账号', choices: 'accounts' }
export const reasonField: EventField = { name: 'reason', label: '原因' }

/** Events that don't belong to an area. */
export const commonEvents = (world: World): SimulatedEvent[] => [
  {
    name: 'maintenance',
    label: '系统维护（留空则恢复）',
    fields: [{ name: 'message', label: '提示' }],
    run: (input) => world.maintenance(input.text('message') || null),
  },
  {
    name: 'expire',
    label: '登录失效',
    fields: [accountField],
    run: (input) => world.expire(input.text('account') || input.text('token')),
  },
  {
    name: 'expireSms',
    label: '验证码过期',
    fields: [{ name: 'phone', label: '手机号' }],
    run: (input) => world.expireSms(input.text('phone')),
  },
  {
    name: 'answerNext',
    label: '改变下一次应答',
    fields: [
      { name: 'path', label: '接口（* 为全部）' },
      { name: 'code', label: 'code' },
      { name: 'message', label: 'message' },
      { name: 'status', label: 'HTTP 状态' },
      { name: 'delay', label: '延迟毫秒' },
      { name: 'body', label: '原样内容' },
      { name: 'drop', label: '断开连接', choices: { '': '否', true: '是' } },
      { name: 'times', label: '次数' },
    ],
    run: (input) => {
      const number = (key: string) => (input.text(key) ? input.number(key) : undefined)
      world.answerNext(input.text('path'), {
        code: number('code'),
        message: input.text('message') || undefined,
        data: input.raw('data'),
        status: number('status'),
        delay: number('delay'),
        body: input.text('body') || undefined,
        drop: input.text('drop') === 'true',
        times: number('times'),
      })
    },
  },
  { name: 'answerAsUsual', label: '恢复正常应答', fields: [], run: () => world.answerAsUsual() },
  payment(world),
]
