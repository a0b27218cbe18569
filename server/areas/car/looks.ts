import type { Model } from './models'

/** Exterior colours, with their names in picture files. */
export const paints = [
  ['珠光白', 'white'],
  ['岩石灰', 'grey'],
  ['海湾蓝', 'blue'],
  ['晚霞红', 'red'],
  ['暮光银', 'silver'],
  ['松石绿', 'green'],
] as const

export const interiors = ['黑色', '米色', '棕色', '灰色']

/** File names of the sample photos, by body type. */
export const photographed = { sedan: 'sedan-silver', suv: 'suv-grey', mpv: 'mpv-blue', hatch: 'hatch-red' }

export const pictureOf = ({ form }: Model, paint: string) => `/static/sample/cars/${form}-${paint}.png`

/** Fields by which records refer to a model. */
export const idsOf = ({ id, brand, chexi_id }: Model) => ({ pinpai_id: brand.id, chexi_id, carxing_id: id })
export const carxing = (model: Model, paint: string) => ({
  fullname: model.fullname,
  fengmian_image: pictureOf(model, paint),
})
