import type { World } from '../../world'
import { sourcesOnSale, type CarSource } from '../resource/sources'
import { openWantedCars, type WantedCar } from './wantedCars'

const isMatch = (wantedCar: WantedCar, source: CarSource) =>
  wantedCar.chexi_id === source.chexi_id && wantedCar.shop_id !== source.shop_id

export const sourcesFor = (world: World, wantedCar: WantedCar) =>
  sourcesOnSale(world).filter((source) => isMatch(wantedCar, source))

export const wantedCarsFor = (world: World, source: CarSource) =>
  openWantedCars(world).filter((wantedCar) => isMatch(wantedCar, source))
