import { ok, type Area } from '../calls'

const categories = ['新手入门', '获客技巧', '成交话术', '政策解读'].map((name, i) => ({ id: i + 1, name }))

/** The school for dealers. */
export const calls: Area = (app) => {
  app.get('carSchool/categoryList', () => ok(categories))
}
