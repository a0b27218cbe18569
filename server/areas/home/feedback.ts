import { fail, ok, paged, type Area } from '../../calls'
import { accountField } from '../../common-events'
import { notify } from '../../notify'
import { phoneOf } from '../../people'
import { DAY } from '../../sample'
import { defineState } from '../../state'

interface Feedback {
  id: number
  account_id: number
  type: number
  canContact: number
  content: string
  gallery: { path: string }[]
  create_time: number
  /** The platform's reply; empty while there is none. */
  process_content: string
  update_time: number
}

const types = ['功能建议', '界面问题', '车源与寻车', '订单与资金', '其他'].map((name, i) => ({
  id: i + 1,
  name,
}))

/** Newest first. */
export const feedbackOf = defineState((world): Feedback[] => {
  const rows: [type: number, content: string, reply: string, daysAgo: number][] = [
    [1, '希望报价单能直接发给客户，现在要截图。', '', 1],
    [3, '车源列表能不能记住上次选的品牌？', '您好，新版本会保留上次的筛选条件，感谢您的建议。', 6],
  ]
  return rows.map(([type, content, process_content, daysAgo]) => ({
    id: world.newId(),
    account_id: world.requireAccount(phoneOf.boss).id,
    type,
    canContact: 1,
    content,
    gallery: [],
    create_time: world.now() - daysAgo * DAY,
    process_content,
    update_time: world.now() - (daysAgo - 1) * DAY,
  }))
})

export const calls: Area = (app, world) => {
  const feedback = feedbackOf(world)

  app.get('home/feedbackTypeList', () => ok(types))

  app.post('home/storeFeedback', ({ account, body }) => {
    const missing = body.missing({ content: '请输入您的意见' })
    if (missing) return fail(missing)
    feedback.unshift({
      id: world.newId(),
      account_id: account.id,
      type: body.number('type', -1),
      canContact: body.number('canContact'),
      content: body.text('content'),
      gallery: body.texts('enclosure').map((path) => ({ path })),
      create_time: world.now(),
      process_content: '',
      update_time: world.now(),
    })
    return ok(null, '感谢您的反馈')
  })

  app.get('home/feedbackList', ({ account, query }) => {
    const { name, head_image } = account
    const own = feedback.filter(({ account_id }) => account_id === account.id)
    return ok(paged(own, query).data.map((row) => ({ ...row, subAccount: { name, head_image } })))
  })

  world.simulatedEvents.push({
    name: 'replyToFeedback',
    label: '平台回复反馈',
    fields: [accountField, { name: 'text', label: '回复' }],
    run(input) {
      const { id } = world.requireAccount(input.text('account'))
      const open = feedback.find(({ account_id, process_content }) => account_id === id && !process_content)
      if (!open) throw new Error('该账号没有待回复的反馈')
      Object.assign(open, { process_content: input.text('text'), update_time: world.now() })
      notify(world, id, '平台回复了您的反馈', '/pages/mine/feedbackHistory/feedbackHistory')
    },
  })
}
