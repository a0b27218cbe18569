import { ok, type Area } from '../../calls'
import { Fields } from '../../fields'
import { postsOf } from '../business/posts'
import { carFilter } from '../car/filter'
import { sourcesOnSale } from '../resource/sources'
import { ownerInfo } from '../shop/owners'
import { usedCarsOnSale } from '../usedcar/cars'
import { wantedCarsOf } from '../xunche/wantedCars'

/** Results per kind. All others are in the kind's own list. */
const MAX_ROWS = 3

export const calls: Area = (app, world) => {
  app.get('index/search', ({ query }) => {
    const keyword = query.text('keyword').trim()
    const isNamed = carFilter(new Fields({ keyword }))
    const firstRows = <Row>(rows: Row[], isWanted: (row: Row) => boolean) => rows.filter(isWanted).slice(0, MAX_ROWS)
    return ok({
      xunche: firstRows(wantedCarsOf(world), isNamed).map(({ carxing, ...wantedCar }) => ({
        ...wantedCar,
        ...carxing,
      })),
      resource: firstRows(sourcesOnSale(world), (source) => isNamed({ ...source, price: 0 })).map((source) => ({
        id: source.id,
        fullname: source.carxing.fullname,
        colorName: source.color_name,
        interiorColorName: source.interior_color_name,
        carxing_price: source.carxing_price,
        discount: source.discount,
        purchase_price: source.purchase_price,
      })),
      usedCarResource: firstRows(usedCarsOnSale(world), (car) => isNamed({ ...car, price: 0 })).map((car) => ({
        id: car.id,
        fengmian_image: car.cover_image,
        fullname: car.carxing.fullname,
        first_licensed_time: car.first_licensed_time,
        mileage: car.mileage,
        licensed_city_name: car.licensed_city_name,
        trade_price: car.trade_price,
        transfer_num: car.transfer_num,
      })),
      business: firstRows(postsOf(world), ({ content }) => content.includes(keyword)).map((post) => ({
        ...post,
        ...ownerInfo(world, post),
      })),
    })
  })
}
