import { fail, ok, paged, type Area } from '../calls'
import type { Fields } from '../fields'
import { phoneOf } from '../people'
import { nth } from '../sample'
import { defineState } from '../state'
import { countedVideo, videosOf } from './materialLibrary'
import { counted, postersOf } from './shop/posters'
import { registerTransferable } from './subAccount/transfers'

interface Material {
  id: number
  account_id: number
  content: string
  gallery: { img_path: string }[]
}

const texts = [
  '新车到店，欢迎预约试驾。地址：杭州市拱墅区海棠路 26 号，进门右手边。',
  '置换流程：1 线上估价 2 到店验车 3 当天打款。旧车资料请带齐。',
  '金融方案：首付 30%，分 36 期，月供最低一千出头，可提前还款。',
  '保养提醒：首保免费，请在 5000 公里内到店。&#128663;',
]
const cars = ['sedan-white', 'suv-blue', 'mpv-grey', 'hatch-red']

/** Texts and pictures for mass messages. */
export const materialsOf = defineState((world): Material[] =>
  Array.from({ length: 14 }, (_, index) => ({
    id: 600 - index,
    account_id: world.requireAccount(phoneOf.boss).id,
    content: nth(texts, index),
    gallery: cars.slice(0, index % 4).map((car) => ({ img_path: `/static/sample/cars/${car}.png` })),
  })),
)

export const calls: Area = (app, world) => {
  const all = materialsOf(world)
  registerTransferable(world, { rows: () => all, owner: 'account_id' })

  const ownMaterial = (account: number, query: Fields) =>
    all.find(({ id, account_id }) => id === query.number('id') && account_id === account)
  const fields = (body: Fields) => ({
    content: body.text('content'),
    gallery: body.texts('img_path').map((img_path) => ({ img_path })),
  })

  app.get('material', ({ account, query }) =>
    ok(
      paged(
        all.filter(({ account_id }) => account_id === account.id),
        query,
      ),
    ),
  )

  app.get('material/detail', ({ account, query }) => {
    const material = ownMaterial(account.id, query)
    return material ? ok(material) : fail('素材不存在')
  })

  app.post('material', ({ account, body }) => {
    all.unshift({ id: world.newId(), account_id: account.id, ...fields(body) })
    return ok()
  })

  app.put('material/update', ({ account, query, body }) => {
    const material = ownMaterial(account.id, query)
    if (!material) return fail('素材不存在')
    Object.assign(material, fields(body))
    return ok()
  })

  app.delete('material/delete', ({ account, query }) => {
    const material = ownMaterial(account.id, query)
    if (!material) return fail('素材不存在')
    all.splice(all.indexOf(material), 1)
    return ok([])
  })

  /** Without a keyword, returns the newest. */
  app.get('material/search', ({ query }) => {
    const keyword = query.text('keyword').trim()
    const posters = postersOf(world).toSorted((a, b) => b.createtime - a.createtime)
    const videos = videosOf(world)
    return ok({
      haibaoList: (keyword ? posters.filter(({ name }) => name.includes(keyword)) : posters.slice(0, 9)).map((poster) =>
        counted(world, poster),
      ),
      videoList: (keyword ? videos.filter(({ title }) => title.includes(keyword)) : videos.slice(0, 6)).map((video) =>
        countedVideo(world, video),
      ),
    })
  })
}
