import { showAlert } from '../ui/feedback'
import { openInApp } from './apps'
import { toChinaGrid } from './china-grid'
import { askPlace, type Address, type Place, type Point } from './places'
import { ability } from './shell'
import { simulate } from './simulation'

export type { Address, Place }

export interface Position extends Point {
  address?: Address
}

/** Imported on demand, to keep the cities out of the start bundle. */
const cityNear = async (point: Point) =>
  import('./cities').then(
    ({ addressOf }) => addressOf(point),
    () => undefined,
  )

/**
 * Returns the position on the grid of Chinese maps. Rejects with `errCode`: 1 and 22 mean that permission is missing.
 */
export const getLocation = ability('getLocation', (): Promise<Position> => {
  if (!navigator.geolocation) return Promise.reject({ errCode: 1, errMsg: 'getLocation:fail' })
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      async ({ coords }) => resolve({ ...toChinaGrid(coords), address: await cityNear(coords) }),
      ({ code, message }) => reject({ errCode: code, errMsg: `getLocation:fail ${message}` }),
      { timeout: 10_000, maximumAge: 60_000 },
    ),
  )
})

/** The place chosen last. A browser only knows cities, so `addressAt` returns a typed street for this place only. */
let chosen: Place | undefined

const beijing = { latitude: 39.9, longitude: 116.41 }

/** Rejects after a second. Indoors, a phone can need many seconds to find its position. */
const timeout = () => new Promise<never>((_, reject) => setTimeout(reject, 1000))

export const chooseLocation = ability(
  'chooseLocation',
  async ({
    latitude,
    longitude,
    keyword = '',
  }: { latitude?: number; longitude?: number; keyword?: string } = {}): Promise<Place> => {
    const near =
      latitude && longitude
        ? { latitude, longitude }
        : await Promise.race([getLocation(), timeout()]).catch(() => beijing)
    const place = await askPlace(keyword, near)
    if (!place) throw { errMsg: 'chooseLocation:fail cancel' }
    chosen = place
    return place
  },
)

/** Returns the address of a point, such as "广东省广州市天河区体育西路". Rejects if it is unknown. */
export const addressAt = ability(
  'addressAt',
  async ({ latitude, longitude }: Point): Promise<Point & { address: string }> => {
    if (chosen?.latitude === latitude && chosen.longitude === longitude) {
      return { latitude, longitude, address: chosen.address }
    }
    const near = await cityNear({ latitude, longitude })
    if (!near) throw { errMsg: 'addressAt:fail' }
    const { province, city } = near
    return { latitude, longitude, address: province === city ? city : `${province}${city}` }
  },
)

export const openLocation = ability(
  'openLocation',
  async ({ latitude, longitude, name, address }: Place & { scale?: number }): Promise<void> => {
    const details = { 名称: name, 地址: address, 经纬度: `${longitude}, ${latitude}` }
    const outcome = await simulate({ title: '查看位置', details, outcomes: { cancel: '返回', success: '打开地图' } })
    if (outcome === 'success') openInApp(`geo:${latitude},${longitude}?q=${latitude},${longitude}`)
  },
)

export const openLocationSettings = ability('openLocationSettings', (): void => {
  void showAlert('请在系统设置中打开定位，并允许浏览器使用位置信息')
})
