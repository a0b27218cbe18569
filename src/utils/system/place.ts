import { config } from '@/config'
import { apps, explainRefusal, getLocation as locate, type Position } from '@/runtime/device'
import { showActionSheet, showAlert, showToast } from '@/runtime/ui'
import { isPositionRefusal } from '../position'
import { encode, wellFormed } from '../url/codec'
import { isAndroid } from '.'

/**
 * Returns the phone's position, or rejects at once. Without permission, a dialog offers the settings each time. Pages
 * use `usePosition` instead.
 */
export function getLocation(): Promise<Position> {
  const position = locate()
  position.catch((failure) => isPositionRefusal(failure) && void explainRefusal('position'))
  return position
}

export interface MapTarget {
  lat: string | number
  lng: string | number
  address: string
  /** The app's name as the map app shows it. */
  source: string
}

const BAIDU = { packageName: 'com.baidu.BaiduMap', scheme: 'baidumap://' }
const AMAP = { packageName: 'com.autonavi.minimap', scheme: 'androidamap://' }

const baiduLink = ({ lat, lng, address, source }: MapTarget) =>
  `baidumap://map/marker?location=${lat},${lng}&title=${address}&src=${source}`

const amapLink = (scheme: string, { lat, lng, address, source }: MapTarget) =>
  `${scheme}://viewMap?sourceApplication=${source}&poiname=${address}&lat=${lat}&lon=${lng}&dev=0`

const appleLink = ({ lat, lng, address }: MapTarget) =>
  `${config.APPLE_MAPS_URL}?q=${encode(address)}&ll=${lat},${lng}&spn=0.008766,0.019441`

const whole = (link: string) => encodeURI(wellFormed(link))

async function chooseLink(links: Record<string, string>) {
  const names = Object.keys(links)
  const chosen = names[await showActionSheet({ title: '选择地图应用', items: names })]
  return chosen && links[chosen]
}

async function mapLink(target: MapTarget) {
  if (!isAndroid()) {
    return chooseLink({
      Apple地图: appleLink(target),
      百度地图: whole(baiduLink(target)),
      高德地图: whole(amapLink('iosamap', target)),
    })
  }
  const links = { 百度地图: baiduLink(target), 高德地图: amapLink('androidamap', target) }
  const hasBaidu = apps.isInstalled(BAIDU)
  const hasAmap = apps.isInstalled(AMAP)
  if (hasBaidu && hasAmap) return chooseLink(links)
  if (hasAmap) return whole(links.高德地图)
  if (hasBaidu) return whole(links.百度地图)
  void showAlert('本机未安装可用地图应用')
}

export async function openAppMap(target: MapTarget) {
  if (!Number(target.lat) || !Number(target.lng)) return showToast({ title: '暂无位置' })
  const link = await mapLink(target)
  if (link) await apps.open(link).catch(() => void showAlert('本机未安装指定的地图应用'))
}
