import type { Address, Place, Point } from './places'

interface City extends Point {
  province: string
  city: string
}

/** Province, city, latitude, longitude. In a browser, they replace a map service. */
const cities: City[] = `
北京市 北京市 39.90 116.41|天津市 天津市 39.13 117.20|上海市 上海市 31.23 121.47|重庆市 重庆市 29.56 106.55
河北省 石家庄市 38.04 114.51|河北省 唐山市 39.63 118.18|河北省 保定市 38.87 115.46|山西省 太原市 37.87 112.55
内蒙古自治区 呼和浩特市 40.84 111.75|内蒙古自治区 包头市 40.66 109.84|辽宁省 沈阳市 41.80 123.43|辽宁省 大连市 38.91 121.61
吉林省 长春市 43.82 125.32|黑龙江省 哈尔滨市 45.80 126.53|江苏省 南京市 32.06 118.80|江苏省 苏州市 31.30 120.58
江苏省 无锡市 31.49 120.31|江苏省 徐州市 34.20 117.28|江苏省 南通市 31.98 120.89|浙江省 杭州市 30.27 120.15
浙江省 宁波市 29.87 121.55|浙江省 温州市 27.99 120.70|浙江省 金华市 29.08 119.65|浙江省 台州市 28.66 121.42
安徽省 合肥市 31.82 117.23|安徽省 芜湖市 31.35 118.43|福建省 福州市 26.07 119.30|福建省 厦门市 24.48 118.09
福建省 泉州市 24.87 118.68|江西省 南昌市 28.68 115.86|江西省 赣州市 25.83 114.93|山东省 济南市 36.65 117.12
山东省 青岛市 36.07 120.38|山东省 烟台市 37.46 121.45|山东省 临沂市 35.10 118.36|河南省 郑州市 34.75 113.62
河南省 洛阳市 34.62 112.45|湖北省 武汉市 30.59 114.31|湖北省 襄阳市 32.01 112.12|湖北省 宜昌市 30.69 111.29
湖南省 长沙市 28.23 112.94|湖南省 衡阳市 26.89 112.57|广东省 广州市 23.13 113.26|广东省 深圳市 22.54 114.06
广东省 佛山市 23.02 113.12|广东省 东莞市 23.02 113.75|广东省 汕头市 23.35 116.68|广西壮族自治区 南宁市 22.82 108.37
广西壮族自治区 柳州市 24.33 109.41|海南省 海口市 20.04 110.20|海南省 三亚市 18.25 109.51|四川省 成都市 30.57 104.07
四川省 绵阳市 31.47 104.68|贵州省 贵阳市 26.65 106.63|贵州省 遵义市 27.73 106.93|云南省 昆明市 24.88 102.83
西藏自治区 拉萨市 29.65 91.14|陕西省 西安市 34.34 108.94|甘肃省 兰州市 36.06 103.83|青海省 西宁市 36.62 101.78
宁夏回族自治区 银川市 38.49 106.23|新疆维吾尔自治区 乌鲁木齐市 43.83 87.62|香港特别行政区 香港 22.32 114.17
澳门特别行政区 澳门 22.20 113.54|台湾省 台北市 25.03 121.57
`
  .trim()
  .split(/[|\n]/)
  .map((row) => {
    const [province = '', city = '', latitude, longitude] = row.split(' ')
    return { province, city, latitude: Number(latitude), longitude: Number(longitude) }
  })

/** Approximate distance in degrees of latitude. Degrees of longitude shrink towards the poles. */
const distance = (one: Point, other: Point) =>
  Math.hypot(
    one.latitude - other.latitude,
    (one.longitude - other.longitude) * Math.cos((one.latitude * Math.PI) / 180),
  )

const nearestFirst = (point: Point) => [...cities].sort((a, b) => distance(point, a) - distance(point, b))

/** Returns undefined if no known city is within about 150 km. */
export function addressOf(point: Point): Address | undefined {
  const [near] = nearestFirst(point)
  if (!near || distance(point, near) > 1.4) return undefined
  return { province: near.province, city: near.city, district: '', street: '', streetNum: '', poiName: '' }
}

const placeIn = ({ province, city, latitude, longitude }: City, rest: string): Place => ({
  name: rest || city,
  address: `${province === city ? '' : province}${city}${rest}`,
  latitude,
  longitude,
})

const shortName = ({ city }: City) => city.replace(/市$/, '')

/**
 * Returns the typed address in the city that it names, then all matching cities. If there are neither, returns the
 * typed address in the nearest city.
 */
export function findPlaces(text: string, near: Point): Place[] {
  const typed = text.trim()
  const known = nearestFirst(near)
  if (!typed) return known.map((city) => placeIn(city, ''))
  const named = known.find((city) => typed.includes(shortName(city)))
  const rest = named ? (typed.split(shortName(named)).pop() ?? '').replace(/^市/, '') : typed
  const fitting = known.filter(({ province, city }) => `${province}${city}`.includes(typed))
  const own = named ?? (fitting.length > 0 ? undefined : known[0])
  return [
    ...(own ? [placeIn(own, rest)] : []),
    ...fitting.filter((city) => city !== own).map((city) => placeIn(city, '')),
  ]
}
