import { part } from '../part'

const SYSTEM_NOTICES = 99
const DEALER = 2

/** Conversation lists by account. */
export const conversations = part((world) => {
  const owner = world.account('13800000026')?.id ?? 0
  const minute = 60
  const rows: [who: string, text: string, ago: number, unread: number, top?: 1][] = [
    ['系统通知', '您发布的车源「澄途 行川」将于明天到期，请及时更新', 4 * minute, 2, 1],
    ['13800000051', '白色现车还在吗？今天能付定金', 10 * minute, 3],
    ['13800000052', '这台可以发华东，物流三天到店', 118 * minute, 0],
    ['13800000036', '好的，周六上午到店看车&#128077;', 26 * 60 * minute, 4],
  ]
  const list = rows.map(([who, content, ago, unread, set_top = 0]) => {
    const partner = world.account(who)
    return {
      id: world.newId(),
      contacts_id: partner?.id ?? 0,
      contacts_type: partner ? DEALER : SYSTEM_NOTICES,
      contacts_notice_type: partner ? '' : 'system',
      contacts_name: partner?.name ?? who,
      contacts_head_image: partner?.head_image ?? '',
      content,
      last_send_time: world.now() - ago,
      set_top,
      unread_num: `${unread}`,
    }
  })
  return new Map([[owner, list]])
})
