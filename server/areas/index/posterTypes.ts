import { ok, type Area } from '../../calls'
import { posterCategories } from '../shop/posters'

export const calls: Area = (app) => {
  app.get('index/posterTypeList', () => ok({ list: posterCategories }))
}
