import { phoneOf } from '../../people'
import { DAY, HOUR, MINUTE } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { partnersOf } from '../partner/partners'
import { readNotices } from '../workCircle/notices'
import { Chats, CUSTOMER, NOTICES, STAFF, STORE, type Contact, type MessageBody, type Party } from './chats'

const face = (name: string) => `/static/sample/faces/${name}.png`

const text = (content: string): MessageBody => ({ msg_type: 'text', content })
const messageBody = (msg_type: string, content: string, ext?: object): MessageBody => ({
  msg_type,
  content,
  ext: ext && JSON.stringify(ext),
})

const photo = (name: string) => messageBody('image', '[图片]', { url: `/static/sample/photos/${name}.png` })
const voice = messageBody('audio', '[语音]', { url: '/uploads/chat/voice.wav', time: 3 })
const place = messageBody('loc', '[地理位置]', {
  longitude: 120.1536,
  latitude: 30.3188,
  address: '浙江省杭州市拱墅区临江路 86 号',
  name: '禾岸汽车销售中心',
})
const card = messageBody('txt_img_msg', '[图文信息]', {
  carInfo: {
    img: '/static/sample/cars/suv-blue.png',
    name: '澄途 行川 2026款 1.5T 自动豪华型',
    originPrice: 159800,
    price: 147800,
  },
})

const usedCar = messageBody('txt_img_msg', '[图文信息]', {
  txt_img_type: 'usedcar',
  fengmian_image: '/static/sample/cars/sedan-silver.png',
  carxing: { fullname: '北岭 云山 2021款 2.0T 四驱尊享型', price: 238800 },
  first_licensed_time: 1620000000,
  mileage: 42350,
  licensed_city_name: '杭州',
  marketing_price: 126800,
})
const recommendedCar = messageBody('txt_img_msg', '[图文信息]', {
  txt_img_type: 'recommend',
  carxing: {
    fengmian_image: '/static/sample/cars/suv-grey.png',
    fullname: '禾越 小满 2026款 纯电 510km',
    price: 139800,
  },
  recommend_price: 132800,
  reason: '续航够跑一周，六月底前订车送充电桩',
})
const activity = messageBody('txt_img_msg', '[图文信息]', {
  txt_img_type: 'activity',
  id: 1,
  title: '周末试驾会',
  show_picture: '/static/sample/covers/activity-1.svg',
})
const question = messageBody('question', '您想了解哪方面？', [
  { id: 1, question: '有哪些颜色现车？' },
  { id: 2, question: '分期怎么算？' },
])

/** Sample messages other than text, by their name at /world. */
export const sampleMessages: Record<string, [label: string, body: MessageBody]> = {
  image: ['图片', photo('suv-grey-front')],
  audio: ['语音', voice],
  loc: ['位置', place],
  txt_img_msg: ['车源卡片', card],
  usedcar: ['二手车卡片', usedCar],
  recommend: ['推荐车型卡片', recommendedCar],
  activity: ['门店活动卡片', activity],
  question: ['问题列表', question],
  service_agree: ['同意成为顾问', messageBody('service_agree', '', { phone: '13800000064' })],
  service_refuse: ['拒绝成为顾问', messageBody('service_refuse', '')],
  comment_finished: ['完成评价', messageBody('comment_finished', '', { grade: 5, content: '讲解耐心，交车很快' })],
}

/** A short, playable voice message: two soft tones. */
function tones(): Buffer {
  const rate = 8000
  const samples = Buffer.alloc(rate * 3)
  for (let i = 0; i < samples.length; i++) {
    const swell = Math.sin((Math.PI * (i % (rate / 2))) / (rate / 2))
    samples[i] = 128 + 24 * swell * Math.sin((2 * Math.PI * (i < samples.length / 2 ? 330 : 392) * i) / rate)
  }
  const head = Buffer.from('RIFF____WAVEfmt \x10\0\0\0\x01\0\x01\0____----\x01\0\x08\0data____', 'latin1')
  head.writeUInt32LE(36 + samples.length, 4)
  head.writeUInt32LE(rate, 24)
  head.writeUInt32LE(rate, 28)
  head.writeUInt32LE(samples.length, 40)
  return Buffer.concat([head, samples])
}

/** Cars that two stores traded, newest first. */
const traded = [
  ['澄途 行川', '珠光白', '14.78'],
  ['北岭 云山', '岩石灰', '21.35'],
  ['禾越 小满', '湖蓝', '9.86'],
  ['朗汀 远航', '曜石黑', '18.60'],
  ['澄途 星野', '雪山白', '12.98'],
  ['南屿 海岸', '暮光银', '16.20'],
  ['青砚 墨行', '松石绿', '23.90'],
  ['嘉舟 逐浪', '珊瑚红', '11.45'],
  ['溯光 晨曦', '银河灰', '19.70'],
] as const

/** Questions of the other store and our answers, oldest first. */
const trade = ([car, colour, price]: (typeof traded)[number]): Line[] => [
  [false, `${car}${colour}有现车吗？`],
  [true, `有的，${colour}一台，车在杭州库，上个月的合格证`],
  [false, '裸车什么价？'],
  [true, `${price}万，手续齐，可以开专票`],
  [false, '能再让一点吗，长期合作'],
  [true, '这台已经是底价了，下次批量再谈'],
  [false, '行，客户定了我联系你'],
  [true, '好，给你留到周五'],
]

type Line = [ours: boolean, body: string | MessageBody]

/** Sample conversations of the boss, and a welcome notice for every account in a store. */
export const chatsOf = defineState((world: World) => {
  const chats = new Chats(world)
  const now = world.now()
  world.uploads.set('chat/voice.wav', { type: 'audio/wav', content: tones() })

  const staff = (phone: string): Party => ({ id: world.account(phone)?.id ?? 0, type: STAFF })
  const boss = staff(phoneOf.boss)

  const customer = (id: number, name: string, phone: string, picture = ''): Party => {
    const contact: Contact = { id, type: CUSTOMER, name, phone, head_image: picture && face(picture) }
    chats.customers.push(contact)
    return contact
  }
  // This customer has the same id as the boss's account. Only the type differs.
  const sun = customer(boss.id, '孙佳宁', '13800000064', 'tree')
  const he = customer(61, '何文舟', '13800000061')
  const zhao = customer(62, '赵启明', '13800000062')
  const shen = customer(63, '沈知秋', '13800000063', 'night')
  for (const { id, username: name, phone, avatar_image: head_image } of partnersOf(world)) {
    chats.customers.push({ id, type: CUSTOMER, name, phone, head_image, is_agent: 1 })
  }

  const shop = (name: string): Party => ({
    id: world.stores.find((store) => store.name === name)?.id ?? 0,
    type: STORE,
  })

  /** Writes messages at regular intervals, the last one `ago` seconds ago. The last `unread` ones remain unread. */
  const talk = (owner: Party, partner: Party, lines: Line[], ago: number, unread = 0, every = 4 * MINUTE) =>
    lines.forEach(([ours, body], i) => {
      const laterCount = lines.length - 1 - i
      const [from, to] = ours ? [owner, partner] : [partner, owner]
      chats.write(from, to, typeof body === 'string' ? text(body) : body, now - ago - laterCount * every)
      if (laterCount >= unread) {
        chats.read(owner, partner)
        chats.read(partner, owner)
      }
    })

  for (const { id, shop_id } of world.accounts) {
    if (shop_id) chats.notify(id, '欢迎使用沐弗车商，完善门店资料后客户更容易找到您', '', now - 30 * DAY)
  }
  for (const [body, page] of readNotices) chats.notify(boss.id, body, page, now - 30 * MINUTE)
  chats.conversation(boss.id, { id: 0, type: NOTICES }, 'system').unread -= readNotices.length
  const expiryNotice = '您发布的车源「澄途 行川」将于明天到期，请及时更新'
  chats.notify(boss.id, expiryNotice, '/pages/client/carZiyuan/carZiyuan', now - 4 * MINUTE)

  const qingshi = shop('青石桥车行')
  for (const [week, deal] of [...traded.entries()].reverse()) {
    talk(boss, qingshi, trade(deal), (week * 4 + 1) * DAY, 0, 7 * MINUTE)
  }
  talk(
    boss,
    qingshi,
    [
      [false, '在吗？'],
      [false, '客户又来问行川了'],
      [false, '白色现车还在吗？今天能付定金'],
    ],
    10 * MINUTE,
    3,
  )
  talk(
    boss,
    he,
    [
      [true, '购车合同已经寄出，请留意查收'],
      [false, '合同收到了，下午三点过去提车'],
    ],
    48 * MINUTE,
  )
  talk(
    boss,
    sun,
    [
      [true, '您好，这台灰色的就是您上次看的配置'],
      [true, photo('suv-grey-front')],
      [false, '看着不错，门店在哪里？'],
      [true, place],
      [false, '周末过去方便吗？'],
      [false, photo('hatch-red-side')],
      [false, '我现在开的是这台，想置换'],
      [false, voice],
    ],
    91 * MINUTE,
    4,
  )
  talk(
    boss,
    shop('南桥汽贸'),
    [
      [true, '客户在宁波，能安排运输吗？'],
      [false, '这台可以发华东，物流三天到店'],
    ],
    2 * HOUR,
  )
  talk(
    boss,
    zhao,
    [
      [true, '周六店里有试驾活动，欢迎来看看'],
      [false, '好的，周六上午带家人来看车&#128077;'],
    ],
    16 * HOUR,
  )
  talk(
    boss,
    staff(phoneOf.dealer),
    [
      [true, '有侧面的照片吗？'],
      [false, photo('sedan-silver-side')],
    ],
    18 * HOUR,
  )
  talk(
    boss,
    staff(phoneOf.provider),
    [
      [false, '北岭云山到港十二台，需要的话给您留两台'],
      [true, '留一台灰色的，谢谢'],
    ],
    2 * DAY,
  )
  talk(
    boss,
    staff(phoneOf.manager),
    [
      [false, '今天试驾的三位客户都回访过了'],
      [true, '辛苦了'],
    ],
    3 * DAY,
  )
  talk(
    boss,
    shen,
    [
      [false, '保养提醒收到了，谢谢'],
      [true, '有任何问题随时找我'],
    ],
    6 * DAY,
  )

  // The sales staff follow a third of the other accounts.
  const fans = world.accounts.filter(({ phone }) => phone > '13800000100')
  for (const [index, fan] of fans.entries())
    for (const [at, { id }] of world.accounts.entries())
      if (id !== fan.id && (index + at) % 3 === 0) chats.follow(fan.id, { id, type: STAFF }, true)

  for (const partner of [qingshi, he]) chats.conversation(boss.id, partner).set_top = 1
  return chats
})

/** Partners that the account is in charge of. */
export const agentsOf = (world: World, account: number) =>
  chatsOf(world).customers.filter(
    ({ id, is_agent }) =>
      is_agent && !partnersOf(world).some((partner) => partner.id === id && partner.sub_account_id !== account),
  )
