import { ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { BOSS, MANAGER } from '../../positions'
import { brandIndex } from '../car/brands'
import { otherModel, otherSeries, seriesAmong } from '../car/catalogue'
import { boundsIn, carFilter } from '../car/filter'
import { models } from '../car/models'
import { provinces } from '../index/provinces'
import { distance } from '../shop/nearby'
import { pageWithOwners } from '../shop/owners'
import { bodyColours, usedCarsOf, usedCarsOnSale, type UsedCar } from './cars'

const MONTH = 30.44 * 86400

export const calls: Area = (app, world) => {
  const onSale = () => usedCarsOnSale(world)

  const isWanted = (query: Fields) => {
    const isNamed = carFilter(query)
    const [area, person] = [query.number('area_id'), query.number('accountID')]
    const [from, to] = boundsIn(query, 'trade_price')
    const [youngest, oldest] = boundsIn(query, 'vehicle_age')
    return (car: UsedCar) => {
      const age = (world.now() - car.first_licensed_time) / MONTH
      return (
        isNamed({ ...car, price: 0 }) &&
        (!area || car.area_id === area) &&
        (!person || car.sub_account_id === person) &&
        car.trade_price >= from &&
        car.trade_price <= to &&
        age >= youngest &&
        age <= oldest
      )
    }
  }

  app.get('usedcar/resourceList', ({ query }) => {
    const [lat, lng] = [query.number('lat'), query.number('lng')]
    return pageWithOwners(world, onSale().filter(isWanted(query)), query, (car) =>
      lat && lng ? { distance: distance([lat, lng], [car.addr_latitude, car.addr_longitude]) } : {},
    )
  })

  /** A store's cars, on sale or withdrawn. The boss and managers get all of them instead of only their own. */
  app.get('usedcar/myResourceList', ({ account, query }) => {
    const [store, series, asked] = ['shopID', 'chexi_id', 'accountID'].map((key) => query.number(key))
    const seesAll = asked === account.id && [BOSS, MANAGER].includes(account.position_id)
    const person = seesAll ? 0 : asked
    const isOnSale = query.number('status', 1) === 1
    const own = usedCarsOf(world).filter(
      (car) =>
        car.shop_id === store &&
        (car.status === 1) === isOnSale &&
        (!series || car.chexi_id === series) &&
        (!person || car.sub_account_id === person),
    )
    return pageWithOwners(world, own, query)
  })

  app.get('usedcar/getBrandList', () => ok(brandIndex(onSale().map(({ pinpai_id }) => pinpai_id))))

  app.get('usedcar/chexi', ({ query }) => ok(seriesAmong(onSale(), query.number('pinpai_id'))))

  app.get('usedcar/carModelList', ({ query }) => {
    const series = query.number('chexi_id')
    if (series === otherSeries.id) return ok(paged([{ ...otherModel, fullname: otherModel.full_name }], query))
    const found = models.filter(({ chexi_id }) => chexi_id === series)
    const rows = found.map(({ id, fullname, price, year, brand, chexi_id }) => ({
      id,
      fullname,
      price,
      year,
      pinpai_id: brand.id,
      chexi_id,
    }))
    return ok(paged(rows, query))
  })

  app.get('usedcar/color', () => ok(bodyColours.map((name, i) => ({ id: 51 + i, name }))))

  app.get('usedcar/searchAreaList', () => {
    const letters = [...new Set(provinces.map(({ letter }) => letter))].sort()
    const brandsUnder = (wanted: string) =>
      provinces.filter(({ letter }) => letter === wanted).map(({ id, shortname }) => ({ id, shortname }))
    return ok(Object.fromEntries(letters.map((letter) => [letter, brandsUnder(letter)])))
  })
}
