import { showAlert } from '../ui/feedback'
import { toChinaGrid } from './china-grid'
import { addressOf, askPlace, type Address, type Place, type Point } from './places'
import { ability } from './shell'

export type { Address, Place }

export interface Position extends Point {
  address?: Address
}

/** On the grid of Chinese maps. Rejects with `errCode`; 1 and 22 say that the app may not know where the phone is. */
export const getLocation = ability('getLocation', (): Promise<Position> => {
  if (!navigator.geolocation) return Promise.reject({ errCode: 1, errMsg: 'getLocation:fail' })
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ ...toChinaGrid(coords), address: addressOf(coords) }),
      ({ code, message }) => reject({ errCode: code, errMsg: `getLocation:fail ${message}` }),
      { timeout: 10_000, maximumAge: 60_000 },
    ),
  )
})

const beijing = { latitude: 39.9, longitude: 116.41 }

/** The user picks a place, near the given point; rejects when they pick none. */
export const chooseLocation = ability(
  'chooseLocation',
  async ({
    latitude,
    longitude,
    keyword = '',
  }: { latitude?: number; longitude?: number; keyword?: string } = {}): Promise<Place> => {
    const near = latitude && longitude ? { latitude, longitude } : await getLocation().catch(() => beijing)
    const place = await askPlace(keyword, near)
    if (!place) throw { errMsg: 'chooseLocation:fail cancel' }
    return place
  },
)

export const openLocationSettings = ability('openLocationSettings', (): void => {
  void showAlert('请在系统设置中打开定位，并允许浏览器使用位置信息')
})
