import { phoneOf } from '../../people'
import { BOSS } from '../../positions'
import type { Account } from '../../records'
import { DAY, HOUR, MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { modelAt } from '../car/models'
import { chatsOf } from '../communication/conversations'
import { BY_PARTNER, INVALID, LOST, POTENTIAL, sources, tagGroups } from './choices'
import type { Customer, Follow, Intention } from './records'

const surnames = [...'赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦尤许何吕施张孔曹严华金魏陶']
const givenNames = [
  ...'晓峰 雅琴 建国 思远 梦洁 志强 雨桐 国栋 静怡 海涛 佳宁 文舟 启明 知秋 欣然 俊杰 丽华 宇航 美玲 永康'.split(' '),
  ...'春燕 浩然 秀兰 天佑 若兰 明辉 诗涵 振宇 慧敏'.split(' '),
]

const followed: [title: string, content: string][] = [
  ['电话跟进', '客户周末有空，约了上午来看车。主要比较油耗和后排空间。'],
  ['微信沟通', '发了两款车的配置对比和报价，客户说晚上和家里人商量。'],
  ['到店接待', '全家一起到店，看了展车，对内饰满意，希望再送一次保养。'],
  ['试驾跟进', '试驾二十分钟，觉得动力够用，隔音一般。约了下周再谈价格。'],
  ['报价跟进', '报了落地价，客户在等另一家的价格，月底前会定。'],
  ['置换评估', '旧车已评估，客户能接受差价，等指标下来。'],
]

const recommenders = ['', '', '', '周先生', '', '李女士', '', '', '']
const otherSources = Object.keys(sources).filter((key) => key !== BY_PARTNER)
const remarks = ['', '', '方便接电话的时间：晚上七点以后。', '', '看重家用，孩子两岁。', '']
const actions = ['拨打了客户电话', '写了跟进记录', '查看了客户资料', '发送了报价']
const businessTypes = ['new_car', 'new_car', 'buy_used_car', 'new_car', 'displace'] as const

/** Interval between two records. The newest is a few minutes old. */
const intervals = { customer: 2 * HOUR, lead: 4 * HOUR }
const counts = { customer: 260, lead: 160 }

function intentionsOf(index: number, created: number, now: number): Intention[] {
  return Array.from({ length: [1, 2, 1, 0, 1, 3][index % 6] ?? 0 }, (_, place) => {
    const model = modelAt(index * 3 + place)
    const business_type = nth(businessTypes, index + place)
    const old = business_type === 'displace' ? modelAt(index * 3 + place + 11) : undefined
    const byInstalments = business_type === 'new_car' && (index + place) % 4 === 3
    const down_payment = Math.round((model.price * 0.3) / 1000) * 1000
    return {
      id: 40000 + index * 10 - place,
      business_type,
      carxing_id: model.id,
      carxing_fullname: model.fullname,
      carxing_price: model.price,
      year: model.year,
      old_carxing_id: old?.id ?? 0,
      old_carxing_fullname: old?.fullname ?? '',
      channel_text: byInstalments ? '客户小程序' : '门店',
      source_text: byInstalments ? '分期购车' : '手动添加',
      source: byInstalments ? 'down_payment' : 'manual',
      plan: byInstalments
        ? { down_payment, monthly_payment: Math.round((model.price - down_payment) / 36), number_of_periods: 36 }
        : null,
      remark: (index + place) % 5 === 2 ? '希望本月提车，颜色可以商量' : '',
      update_time: Math.min(now - 5 * MINUTE, created + (2 - place) * 20 * MINUTE),
      order: null,
    }
  })
}

function followsOf(index: number, created: number, now: number, sub_account_id: number): Follow[] {
  const count = 1 + (index % 4)
  const step = Math.floor((now - created) / (count + 1))
  return Array.from({ length: count }, (_, place) => {
    const [title, content] = nth(followed, index + place)
    const withPictures = (index + place) % 7 === 2
    return {
      id: 60000 + index * 10 + place,
      title,
      content,
      // Recent enough not to return to the pool.
      follow_time: now - Math.min(step, 14 * DAY) - place * step,
      sub_account_id,
      enclosure: withPictures
        ? [
            { url: '/static/sample/photos/sedan-silver-front.png', type: 1 },
            { url: '/static/sample/photos/sedan-silver-side.png', type: 1 },
            { url: '/uploads/customer/quote.txt', type: 2 },
          ]
        : [],
    }
  })
}

function tagsAt(index: number, isLost: boolean) {
  const [interest, invalid, budget, focus, use] = tagGroups.map(({ tag }) => nth(tag, index).id)
  const tags = isLost ? [invalid] : [index % 4 === 3 ? undefined : interest, budget, index % 2 ? focus : use]
  return tags.flatMap((tag) => tag ?? [])
}

/** Customers and leads of the sample store. One in five is in the pool, the others are spread over the staff. */
export const customersOf = defineState((world: World): Customer[] => {
  const now = world.now()
  const boss = world.requireAccount(phoneOf.boss)
  const staff = world.accounts.filter(({ shop_id, position_id }) => shop_id === boss.shop_id && position_id !== BOSS)
  const [manager = boss, seller = boss, ...others] = staff
  const chatting = chatsOf(world).customers.filter(({ is_agent }) => !is_agent)
  world.uploads.set('customer/quote.txt', {
    type: 'text/plain; charset=utf-8',
    content: '购车报价单\n裸车价、购置税、保险和上牌费用以门店当天报价为准。\n',
  })

  const ownerOf = (index: number): Account | undefined => {
    const other = others.length > 0 ? nth(others, Math.floor(index / 5)) : seller
    return [boss, manager, seller, other, undefined][index % 5]
  }

  /** Some customers have an assistant. */
  const helperOf = (index: number, owner: Account | undefined) => {
    const helper = nth([boss, seller, manager], Math.floor(index / 5))
    return owner && owner !== helper && (index + Math.floor(index / 5)) % 3 === 1 ? helper.id : 0
  }

  function record(kind: keyof typeof counts, index: number): Customer {
    const isLead = kind === 'lead'
    const number = index + (isLead ? counts.customer : 0)
    const round = Math.floor(index / 5)
    const owner = ownerOf(index)
    // Most were created in the last weeks, the others over a year.
    const earlier = Math.round(Math.max(0, index / counts[kind] - 0.7) ** 2 * 3800 * DAY)
    const created = now - index * intervals[kind] - 25 * MINUTE - earlier
    // Three in four of the newest have no follow-up yet.
    const awaitsFollowUp = owner ? round < (isLead ? 8 : 16) && round % 4 !== 3 : index % 3 === 0
    const isLost = !owner && index % 10 === 4
    const known = !isLead && owner === boss ? chatting[round - 16] : undefined
    const isReferred = !known && number % 7 === 3
    const follows = awaitsFollowUp ? [] : followsOf(number, created, now, (owner ?? seller).id)
    const lastVisit =
      awaitsFollowUp && round % 2 === 0 ? 0 : Math.min(now - 3 * MINUTE, created + (number % 3 ? 55 : 1) * MINUTE)
    const lastChange = follows[0]?.follow_time ?? created
    const isOld = now - created > 8 * DAY
    const poolReason = isLost ? '无购车意向，收入公海' : isOld ? '超过7天未跟进，自动释放到公海' : `${boss.name}回收`
    return {
      id: (isLead ? 25000 : 20000) + counts[kind] - index,
      shop_id: boss.shop_id,
      is_temporary: isLead ? 1 : 0,
      customer_name: known?.name ?? nth(surnames, number) + nth(givenNames, number),
      phone: known?.phone ?? `1390000${1001 + number}`,
      wechat: number % 3 === 1 ? `car_${1001 + number}` : '',
      status: statusOf(isLead, isLost, awaitsFollowUp, round),
      source: isReferred ? BY_PARTNER : nth(otherSources, number),
      create_source: number % 3 === 2 ? 2 : 1,
      recommender: nth(recommenders, number),
      recommender_type: 0,
      remark: nth(remarks, number),
      attachment: number % 9 === 4 ? ['front', 'side'].map((side) => `/static/sample/photos/suv-grey-${side}.png`) : [],
      tags: isLead ? [] : tagsAt(number, isLost),
      sub_account_id: owner?.id ?? 0,
      assistant_sub_account_id: isLead ? 0 : helperOf(index, owner),
      // Ids divisible by three belong to referred customers.
      user_id: known?.id ?? (isReferred ? 70000 + number * 3 : number % 6 === 1 ? 70000 + number : 0),
      intention: '',
      info_last_visit_time: lastVisit,
      info_first_visit_time: lastVisit,
      last_action_log:
        awaitsFollowUp && owner
          ? null
          : { create_time: lastChange, action_explain: owner ? nth(actions, number) : poolReason },
      create_time: created,
      update_time: lastChange,
      follows,
      intentions: intentionsOf(number, created, now),
    }
  }

  return (['customer', 'lead'] as const).flatMap((kind) =>
    Array.from({ length: counts[kind] }, (_, index) => record(kind, index)),
  )
})

function statusOf(isLead: boolean, isLost: boolean, awaitsFollowUp: boolean, round: number) {
  if (isLost) return isLead ? INVALID : LOST
  if (isLead) return awaitsFollowUp ? 0 : nth([5, 6, 0], round)
  return awaitsFollowUp ? POTENTIAL : nth([POTENTIAL, 3, POTENTIAL, 2], round)
}
