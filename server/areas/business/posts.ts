import { phoneOf } from '../../people'
import { MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import { paints, photographed } from '../car/looks'
import { modelAt, popular, type Model } from '../car/models'
import { dealers, person, providers, type OwnerIds } from '../shop/owners'

/** A post in the peer circle. */
export interface Post extends OwnerIds {
  id: number
  content: string
  businessGallery: { id: number; img_path: string }[]
  createtime: number
  /** Id of the used car that the post offers. */
  usedCar?: number
}

/** Newest first. */
export const postsOf = defineState((world): Post[] => {
  const now = world.now()
  const authors = [...dealers(world), ...providers(world)]
  const boss = person(world, phoneOf.boss)

  const post = (index: number): Post => {
    const model = modelAt(index + 3)
    const [colour] = nth(paints, index)
    const [text, photos] = nth(texts, index)
    const form = photographed[model.form]
    const views = photos > 3 ? Object.values(photographed) : [form]
    const pictures = ['side', 'front', 'rear'].flatMap((view) => views.map((car) => `${car}-${view}`))
    return {
      id: 9000 - index,
      ...(index % 16 === 5 ? boss : nth(authors, index * 3)),
      content: text(`${model.brand.name} ${model.chexi}`, colour, model),
      businessGallery: pictures
        .slice(0, photos)
        .map((name, at) => ({ id: (9000 - index) * 10 + at, img_path: `/static/sample/photos/${name}.png` })),
      createtime: now - Math.round(index ** 1.35 * 34 * MINUTE) - 9 * MINUTE,
    }
  }

  return Array.from({ length: 240 }, (_, index) => post(index))
})

const wan = (yuan: number) => `${(yuan / 10000).toFixed(2)}万`

const priceList = () =>
  popular
    .filter(({ year }) => year === '2026')
    .filter((_, index) => index % 4 === 0)
    .map(({ fullname, price }, index) => `${index + 1}. ${fullname}，${nth(paints, index)[0]}，${wan(price * 0.94)}`)
    .join('\n')

/** Sample texts, each with its number of pictures. `&` is escaped, as the server stores it. */
const texts: [text: (car: string, colour: string, model: Model) => string, photos: number][] = [
  [(car, colour) => `${car} ${colour}两台刚到店，合格证随车，今天就能发。`, 3],
  [(car, colour, { price }) => `出一台${car}，${colour}，裸车${wan(price * 0.93)}，可以开专票，要的老板直接聊。`, 1],
  [() => `本周现车报价，长三角三天内到店，价格都能谈：\n${priceList()}\n同一家店两台以上，物流费我们出。`, 9],
  [(car) => `求${car}的一对原厂脚垫，哪位老板店里有多的？`, 0],
  [(car) => `周六店里办试驾&amp;置换专场，${car}到场两台，附近的同行可以带客户一起来。`, 2],
  [(car, colour) => `客户退订一台${car}，${colour}，还没上牌。原价转，定金不用加。`, 3],
  [() => '杭州发合肥的板车还空两个位置，明天下午走，有车要带的说一声。', 0],
  [(car) => `${car}这个月到港一批，颜色齐。先付定金的先挑，车架号可以先发过去核对。`, 4],
]
