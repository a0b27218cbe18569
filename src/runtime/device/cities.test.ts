import { expect, test } from 'vitest'
import { toChinaGrid } from './china-grid'
import { addressOf, findPlaces } from './cities'

const hangzhou = { latitude: 30.25, longitude: 120.17 }

test.each([
  ['上海', [31.1774276, 121.5272106], [31.1753039, 121.5315418]],
  ['深圳', [22.543847, 113.912316], [22.5407961, 113.9171764]],
  ['东京, where maps use WGS-84', [35.68, 139.7], [35.68, 139.7]],
])('a position in %s lands on the right street', (_where, [latitude = 0, longitude = 0], [north = 0, east = 0]) => {
  const point = toChinaGrid({ latitude, longitude })
  expect(point.latitude).toBeCloseTo(north, 6)
  expect(point.longitude).toBeCloseTo(east, 6)
})

test('a position has an address only if a city is near', () => {
  expect(addressOf(hangzhou)).toMatchObject({ province: '浙江省', city: '杭州市' })
  expect(addressOf({ latitude: 38.5, longitude: 88 })).toBeUndefined()
})

test.each([
  ['', '浙江省杭州市'],
  ['苏州', '江苏省苏州市'],
  ['苏州市工业园区 1 号', '江苏省苏州市工业园区 1 号'],
  ['文三路 90 号', '浙江省杭州市文三路 90 号'],
  ['广东', '广东省汕头市'],
  ['北京市朝阳区建国路', '北京市朝阳区建国路'],
])('“%s” typed in 杭州 offers %s first', (typed, address) => {
  expect(findPlaces(typed, hangzhou)[0]?.address).toBe(address)
})
