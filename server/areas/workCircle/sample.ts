import { phoneOf } from '../../people'
import { HOUR, MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { photographed } from '../car/looks'
import { modelAt } from '../car/models'
import { chatsOf } from '../communication/conversations'
import { customersOf } from '../customer/sample'
import type { OwnerIds } from '../shop/owners'
import { FIRST_CIRCLE, FIRST_COMMENT } from './notices'

/** A store's post for its customers. `&` is escaped, as the server stores it. */
export interface Circle extends OwnerIds {
  id: number
  context: string
  createtime: number
  gallery: { img_path: string; attachment_type: 'image' | 'video' }[]
  likes_count: number
  share_num: number
}

export interface Comment {
  id: number
  circle_id: number
  /** Id of the customer or account. */
  uid: number
  user_name: string
  user_avatar: string
  content: string
  update_time: number
  likes_count: number
  reply_id: number
  reply_list: { content: string; update_time: number }[]
}

const image = (name: string) => ({ img_path: `/static/sample/photos/${name}.png`, attachment_type: 'image' as const })
const video = (name: number) => ({ img_path: `/static/sample/films/${name}.mp4`, attachment_type: 'video' as const })

const samplePosts: [text: (car: string) => string, show: number | 'video'][] = [
  [(car) => `${car}到店啦，展厅两台实车，周末可以试驾，来之前打个电话，给您留车位。&amp;#128663;`, 3],
  [() => '三十秒看完新车外观，想看哪台的内饰，评论里告诉我。', 'video'],
  [(car) => `恭喜王先生喜提${car}！从看车到上牌一共三天，感谢信任。`, 1],
  [() => '冬天早上冷车先别急着猛踩油门，慢慢开两公里，水温上来再提速，省油又护车。', 0],
  [(car) => `${car}本月订车送三年保养，旧车置换另有补贴，到店就能估价。`, 6],
  [() => '以旧换新&amp;现车直提专场，周六上午九点开始，停车免费，小朋友有礼物。', 9],
  [() => '旧车怎么卖得省心？从估价到打款，三步讲清楚。', 'video'],
  [(car) => `昨天交付的${car}，车主特意挑了这个颜色，您觉得怎么样？`, 2],
]

const questions: [question: string, answer?: string][] = [
  ['周六下午还能试驾吗？'],
  ['这个颜色有现车吗，大概多少钱能落地？', '有现车的，落地价按您要的配置算好发给您&amp;方便的话留个电话。'],
  ['上次就在你们店买的，服务不错&#128077;', '谢谢您的认可，有空常来店里坐坐&amp;#128522;'],
  ['旧车开了八年，还能置换吗？'],
  ['贷款的话首付最低多少？', '最低三成，征信正常当天就能批。'],
]

/** Newest first. */
export const circlesOf = defineState((world: World): Circle[] => {
  const { id: boss, shop_id } = world.requireAccount(phoneOf.boss)
  const { id: manager } = world.requireAccount(phoneOf.manager)
  return Array.from({ length: 48 }, (_, index) => {
    const [text, show] = nth(samplePosts, index)
    const model = modelAt(index + 9)
    const cars = show === 9 ? Object.values(photographed) : [photographed[model.form]]
    const photos = ['side', 'front', 'rear', 'inside', 'wheel', 'lamp'].flatMap((view) =>
      cars.map((car) => `${car}-${view}`),
    )
    return {
      id: FIRST_CIRCLE - index,
      shop_id,
      sub_account_id: index % 12 === 11 ? 0 : index % 3 === 2 ? manager : boss,
      context: text(`${model.brand.name} ${model.chexi}`),
      createtime: world.now() - Math.round(index ** 1.4 * 5 * HOUR) - 40 * MINUTE,
      gallery: show === 'video' ? [video(1 + (index % 4))] : photos.slice(0, show).map(image),
      likes_count: (index * 7 + 5) % 23,
      share_num: (index * 3 + 2) % 9,
    }
  })
})

/** Customers of a store who have the customers' app. */
export function readersOf(world: World, shop: number) {
  const pictures = new Map(chatsOf(world).customers.map(({ name, head_image }) => [name, head_image]))
  return customersOf(world)
    .filter(({ shop_id, user_id }) => shop_id === shop && user_id && !world.account(user_id))
    .map(({ user_id, customer_name: name }) => ({
      uid: user_id,
      user_name: name,
      user_avatar: pictures.get(name) ?? '',
    }))
}

/** Oldest first for each post. */
export const commentsOf = defineState((world: World): Comment[] => {
  const posts = circlesOf(world)
  const readers = readersOf(world, posts[0]?.shop_id ?? 0)
  return posts.flatMap((post, index) =>
    Array.from({ length: [3, 1, 2, 0, 5][index % 5] ?? 0 }, (_, place) => {
      const [content, answer] = nth(questions, index + place)
      const id = FIRST_COMMENT - index * 10 + place
      const update_time = Math.min(post.createtime + (place * 3 + 1) * 9 * MINUTE, world.now() - (5 - place) * MINUTE)
      return {
        id,
        circle_id: post.id,
        ...nth(readers, index * 3 + place),
        content,
        update_time,
        likes_count: (index + place) % 4,
        reply_id: id,
        reply_list: answer ? [{ content: answer, update_time: update_time + MINUTE / 2 }] : [],
      }
    }),
  )
})
