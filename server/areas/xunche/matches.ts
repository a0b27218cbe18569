import type { World } from '../../world'
import { sourcesOnSale, type CarSource } from '../resource/sources'
import { wantedCars, type FindCar } from './findCars'

const isMatch = (wish: FindCar, source: CarSource) =>
  wish.chexi_id === source.chexi_id && wish.shop_id !== source.shop_id

export const sourcesFor = (world: World, wish: FindCar) =>
  sourcesOnSale(world).filter((source) => isMatch(wish, source))

export const findCarsFor = (world: World, source: CarSource) =>
  wantedCars(world).filter((wish) => isMatch(wish, source))
