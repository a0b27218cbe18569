import type { Model } from './models'

/** Colours that every car comes in, with those of its drawings. */
export const paints = [
  ['珠光白', 'white'],
  ['岩石灰', 'grey'],
  ['海湾蓝', 'blue'],
  ['晚霞红', 'red'],
  ['暮光银', 'silver'],
  ['松石绿', 'green'],
] as const

export const interiors = ['黑色', '米色', '棕色', '灰色']

/** The file of a kind of car among the sample photos. */
export const photographed = { sedan: 'sedan-silver', suv: 'suv-grey', mpv: 'mpv-blue', hatch: 'hatch-red' }

export const pictureOf = ({ form }: Model, paint: string) => `/static/sample/cars/${form}-${paint}.png`

/** A model as the records that name one do it. */
export const idsOf = ({ id, brand, chexi_id }: Model) => ({ pinpai_id: brand.id, chexi_id, carxing_id: id })
export const carxing = (model: Model, paint: string) => ({
  fullname: model.fullname,
  fengmian_image: pictureOf(model, paint),
})
