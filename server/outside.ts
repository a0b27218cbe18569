import type { FastifyInstance } from 'fastify'
import { ok, refuse } from './calls'
import { Fields } from './fields'
import { worldPage } from './outside-page'
import type { World } from './world'

export interface OutsideField {
  name: string
  label: string
  /** What may be chosen, text by value; `accounts` offers every account. */
  choices?: Record<string, string> | 'accounts'
}

/** Something that happens outside the app: a form at /world and a call POST /world/<name> with JSON. */
export interface OutsideEvent {
  name: string
  label: string
  fields: OutsideField[]
  run(input: Fields): void
}

export function outside(http: FastifyInstance, world: World) {
  world.outside.unshift(...commonEvents(world))

  http.get('/world', (_request, reply) => reply.type('text/html; charset=utf-8').send(worldPage(world)))

  http.post<{ Params: { name: string }; Body: string }>('/world/:name', (request, reply) => {
    const event = world.outside.find(({ name }) => name === request.params.name)
    if (!event) return reply.code(404).send(refuse('没有这个事件', 404))
    try {
      event.run(new Fields(JSON.parse(request.body || '{}')))
      return ok(null, '已完成')
    } catch (error) {
      return reply.code(400).send(refuse(error instanceof Error ? error.message : String(error)))
    }
  })
}

const account: OutsideField = { name: 'account', label: '账号', choices: 'accounts' }
const reason: OutsideField = { name: 'reason', label: '原因' }

const commonEvents = (world: World): OutsideEvent[] => [
  {
    name: 'review',
    label: '平台审核资料',
    fields: [
      account,
      { name: 'subject', label: '资料', choices: { identity: '身份', company: '企业' } },
      { name: 'verdict', label: '结果', choices: { pass: '通过', reject: '驳回', partly: '部分通过' } },
      reason,
    ],
    run: (input) =>
      world.review(
        input.text('account'),
        input.choice('subject', ['identity', 'company']),
        input.choice('verdict', ['pass', 'reject', 'partly']),
        input.text('reason'),
      ),
  },
  {
    name: 'admit',
    label: '店总处理入店申请',
    fields: [account, { name: 'verdict', label: '结果', choices: { pass: '同意', reject: '拒绝' } }, reason],
    run: (input) =>
      world.admit(input.text('account'), input.choice('verdict', ['pass', 'reject']), input.text('reason')),
  },
  {
    name: 'maintenance',
    label: '系统维护（留空则恢复）',
    fields: [{ name: 'message', label: '提示' }],
    run: (input) => world.maintenance(input.text('message') || null),
  },
  {
    name: 'expire',
    label: '登录失效',
    fields: [account],
    run: (input) => world.expire(input.text('account') || input.text('token')),
  },
  {
    name: 'expireSms',
    label: '验证码过期',
    fields: [{ name: 'phone', label: '手机号' }],
    run: (input) => world.expireSms(input.text('phone')),
  },
  {
    name: 'release',
    label: '发布新版本',
    fields: [
      { name: 'version', label: '版本' },
      { name: 'content', label: '说明' },
      { name: 'downloadUrl', label: '下载地址（可留空）' },
    ],
    run: (input) => world.release(input.text('version'), input.text('content'), input.text('downloadUrl') || undefined),
  },
  {
    name: 'replyToFeedback',
    label: '平台回复反馈',
    fields: [account, { name: 'text', label: '回复' }],
    run: (input) => world.replyToFeedback(input.text('account'), input.text('text')),
  },
  {
    name: 'earnPoints',
    label: '获得积分',
    fields: [account, { name: 'score', label: '积分' }],
    run: (input) => world.earnPoints(input.text('account'), input.number('score')),
  },
  {
    name: 'giveCoins',
    label: '金币到账',
    fields: [account, { name: 'coins', label: '金币' }],
    run: (input) => world.giveCoins(input.text('account'), input.number('coins')),
  },
  {
    name: 'leaveWork',
    label: '工作台待办',
    fields: [account, { name: 'sum', label: '数量' }, { name: 'sign', label: '红点' }],
    run: (input) => world.leaveWork(input.text('account'), input.number('sum'), input.number('sign')),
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
]
