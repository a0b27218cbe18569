import { showAlert } from '../ui/feedback'
import { mustSucceed } from './outside'
import { ability } from './shell'
import { toChinaGrid } from './china-grid'

export interface Address {
  province?: string
  city?: string
  district?: string
  street?: string
  streetNum?: string
  poiName?: string
}

export interface Position {
  latitude: number
  longitude: number
  address?: Address
}

export interface Place {
  name: string
  address: string
  latitude: number
  longitude: number
}

/** Rejects with `errCode`; 1 and 22 say that the phone doesn't let the app know where it is. */
export const getLocation = ability(
  'getLocation',
  (): Promise<Position> =>
    new Promise((resolve, reject) => {
      if (!navigator.geolocation) return reject({ errCode: 1, errMsg: 'getLocation:fail' })
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve(toChinaGrid(coords)),
        ({ code, message }) => reject({ errCode: code, errMsg: `getLocation:fail ${message}` }),
        { timeout: 10_000, maximumAge: 60_000 },
      )
    }),
)

export const openLocationSettings = ability('openLocationSettings', (): void => {
  void showAlert('请在手机或电脑的系统设置中打开定位，并允许浏览器使用位置信息')
})

/** The user picks a place; rejects when they don't. */
export const chooseLocation = ability(
  'chooseLocation',
  async ({ latitude, longitude, keyword }: Partial<Position> & { keyword?: string }): Promise<Place> => {
    const place = { name: keyword ?? '当前位置', address: '', latitude: latitude ?? 0, longitude: longitude ?? 0 }
    await mustSucceed({ title: '选择位置', details: { 地点: place.name } }, 'chooseLocation')
    return place
  },
)
