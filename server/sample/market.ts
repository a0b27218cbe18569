import { part } from '../part'
import { models, type Model } from './models'

const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** A new car on offer. Store and staff account are added when it is sent. */
export interface CarSource {
  id: number
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  carxing: { fullname: string; fengmian_image: string }
  carxing_price: number
  purchase_price: number
  discount: number
  color_name: string
  interior_color_name: string
  stock: number
  remark: string
  is_preferential: 0 | 1
  is_recommend: 0 | 1
  /** 1 on sale, -1 taken off. */
  status: 1 | -1
  releasetime: number
  createtime: number
  overtime: number
  shop_id: number
  /** 0 when the store itself offers it. */
  sub_account_id: number
}

/** A new car that a dealer looks for. */
export interface FindCar {
  id: number
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  pinpai_name: string
  chexi_name: string
  carxing_name: string
  pinpai: { logo_image: string }
  carxing: { fullname: string; fengmian_image: string }
  waiguan: string
  neishi: string
  price: number
  shangpai_addr: string
  tichejuli: string
  quyuyaoqiu: string
  big_area_id: string
  /** Hours. */
  youxiaoqi: number
  remark: string
  status: '0' | '1' | '2' | '3'
  total_offer: number
  total_offer_people_num: number
  releasetime: number
  createtime: number
  shop_id: number
  sub_account_id: number
}

/** What somebody tells the other dealers. */
export interface Post {
  id: number
  shop_id: number
  sub_account_id: number
  content: string
  businessGallery: { id: number; img_path: string }[]
  createtime: number
}

export interface Market {
  /** All three newest first. */
  sources: CarSource[]
  findCars: FindCar[]
  posts: Post[]
}

const paints = [
  ['珠光白', 'white'],
  ['岩石灰', 'grey'],
  ['海湾蓝', 'blue'],
  ['晚霞红', 'red'],
  ['暮光银', 'silver'],
  ['松石绿', 'green'],
] as const
const interiors = ['黑色', '米色', '棕色', '黑色', '灰色']
const notes = ['', '手续齐，可开专票', '', '店内现车，当天可提', '', '两台一起拿可以再谈', '']
/** Percent against the guide price. */
const changes = [-7.5, -4, -5.2, 0, -9, 1.6, -3, -6.4]

const photographed = { sedan: 'sedan-silver', suv: 'suv-grey', mpv: 'mpv-blue', hatch: 'hatch-red' }

const nth = <Of>(list: readonly Of[], index: number): Of => {
  const found = list[index % list.length]
  if (found === undefined) throw new Error('Nothing to choose from')
  return found
}
/** Steps through the models so that neighbours in a list differ. */
const modelAt = (index: number) => nth(models, index * 17 + 1)

const idsOf = ({ id, brand, chexi_id }: Model) => ({ pinpai_id: brand.id, chexi_id, carxing_id: id })
const carxing = ({ fullname, form }: Model, paint: string) => ({
  fullname,
  fengmian_image: `/static/sample/cars/${form}-${paint}.png`,
})

type Seller = Pick<CarSource, 'shop_id' | 'sub_account_id'>

export const marketOf = part((world): Market => {
  const now = world.now()
  const staff = (phone: string): Seller => {
    const account = world.account(phone)
    return { shop_id: account?.shop_id ?? 0, sub_account_id: account?.id ?? 0 }
  }
  const store = (name: string): Seller => ({
    shop_id: world.stores.find((store) => store.name === name)?.id ?? 0,
    sub_account_id: 0,
  })
  const providers = [staff('13800000036'), staff('13800000037')]
  const dealers = ['13800000051', '13800000052', '13800000027', '13800000043', '13800000044'].map(staff)
  const sellers = [
    ...providers,
    ...dealers.slice(0, 3),
    ...['远帆汽车资源', '海棠路汽车城', '禾岸汽车南湖店'].map(store),
  ]

  const source = (index: number): CarSource => {
    const model = modelAt(index)
    const [color_name, paint] = nth(paints, index)
    const isSpecial = index < 12
    const discount = Math.round((model.price * (isSpecial ? -7.5 : nth(changes, index))) / 10000) * 100
    const time = now - index * 38 * MINUTE - 5 * MINUTE
    return {
      id: 5000 - index,
      ...idsOf(model),
      carxing: carxing(model, paint),
      carxing_price: model.price,
      purchase_price: model.price + discount,
      discount,
      color_name,
      interior_color_name: nth(interiors, index),
      stock: 1 + ((index * 5 + 2) % 9),
      remark: nth(notes, index),
      is_preferential: isSpecial ? 1 : 0,
      is_recommend: !isSpecial && discount < 0 && index % 5 === 3 ? 1 : 0,
      status: index % 11 === 10 ? -1 : 1,
      releasetime: time,
      createtime: time,
      overtime: now + (2 + (index % 6)) * DAY,
      ...nth(isSpecial ? providers : sellers, index),
    }
  }

  const findCar = (index: number): FindCar => {
    const model = modelAt(index + 5)
    const [waiguan, paint] = nth(paints, index + 2)
    const offers = (index * 3) % 7
    const time = now - index * 52 * MINUTE - 12 * MINUTE
    return {
      id: 7000 - index,
      ...idsOf(model),
      pinpai_name: model.brand.name,
      chexi_name: model.chexi,
      carxing_name: model.name,
      pinpai: { logo_image: model.brand.logo_image },
      carxing: carxing(model, paint),
      waiguan: index % 4 === 1 ? '不限' : waiguan,
      neishi: index % 3 === 0 ? '不限' : nth(interiors, index),
      price: model.price,
      shangpai_addr: nth(['浙江省杭州市', '江苏省苏州市', '安徽省合肥市', '上海市'], index),
      tichejuli: nth(['不限', '500公里以内', '1000公里以内'], index),
      quyuyaoqiu: index % 3 === 2 ? '华东区' : '全国',
      big_area_id: index % 3 === 2 ? '1' : '0',
      youxiaoqi: 168,
      remark: nth(['', '客户这周要提车，手续要齐', '', '', '有两台最好，颜色一样'], index),
      status: offers ? '1' : '0',
      total_offer: offers,
      total_offer_people_num: offers,
      releasetime: time,
      createtime: time,
      ...nth(dealers, index),
    }
  }

  const post = (index: number): Post => {
    const model = modelAt(index + 3)
    const [colour] = nth(paints, index)
    const [words, photos] = nth(talk, index)
    const form = photographed[model.form]
    const views = photos > 3 ? Object.values(photographed) : [form]
    const pictures = ['side', 'front', 'rear'].flatMap((view) => views.map((car) => `${car}-${view}`))
    return {
      id: 9000 - index,
      ...nth([...dealers, ...providers], index * 3),
      content: words(`${model.brand.name} ${model.chexi}`, colour, model),
      businessGallery: pictures
        .slice(0, photos)
        .map((name, at) => ({ id: (9000 - index) * 10 + at, img_path: `/static/sample/photos/${name}.png` })),
      createtime: now - Math.round(index ** 1.6 * 34 * MINUTE) - 9 * MINUTE,
    }
  }

  return {
    sources: Array.from({ length: 260 }, (_, index) => source(index)),
    findCars: Array.from({ length: 36 }, (_, index) => findCar(index)),
    posts: Array.from({ length: 64 }, (_, index) => post(index)),
  }
})

const wan = (yuan: number) => `${(yuan / 10000).toFixed(2)}万`

const priceList = () =>
  models
    .filter(({ year }) => year === '2026')
    .filter((_, index) => index % 4 === 0)
    .map(({ fullname, price }, index) => `${index + 1}. ${fullname}，${nth(paints, index)[0]}，${wan(price * 0.94)}`)
    .join('\n')

/** What dealers write, and with how many pictures. An & stands in it the way the server keeps it. */
const talk: [words: (car: string, colour: string, model: Model) => string, photos: number][] = [
  [(car, colour) => `${car} ${colour}两台刚到店，合格证随车，今天就能发。`, 3],
  [(car, colour, { price }) => `出一台${car}，${colour}，裸车${wan(price * 0.93)}，可以开专票，要的老板直接聊。`, 1],
  [() => `本周现车报价，长三角三天内到店，价格都能谈：\n${priceList()}\n同一家店两台以上，物流费我们出。`, 9],
  [(car) => `求${car}的一对原厂脚垫，哪位老板店里有多的？`, 0],
  [(car) => `周六店里办试驾&amp;置换专场，${car}到场两台，附近的同行可以带客户一起来。`, 2],
  [(car, colour) => `客户退订一台${car}，${colour}，还没上牌。原价转，定金不用加。`, 3],
  [() => '杭州发合肥的板车还空两个位置，明天下午走，有车要带的说一声。', 0],
  [(car) => `${car}这个月到港一批，颜色齐。先付定金的先挑，车架号可以先发过去核对。`, 4],
]
