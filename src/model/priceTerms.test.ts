import { expect, test } from 'vitest'
import {
  areaOf,
  blankArea,
  daysOffered,
  endAfter,
  locationOf,
  quoterName,
  withoutProvince,
  withProvince,
  withRegion,
} from './priceTerms'

const place = (big_area_id: number, province_id = 0) => ({ big_area_id, province_id })
const saved = (big_area_id: number, province_id = 0) => ({
  ...place(big_area_id, province_id),
  big_area_name: `${big_area_id}区`,
  province_name: province_id ? `${province_id}省` : '',
})

test('a region stands for itself until a province is chosen', () => {
  let area = blankArea()
  expect(locationOf(area)).toEqual([])
  area = withRegion(area, '东区', 1)
  expect(locationOf(area)).toEqual([place(1)])
  area = withProvince(withProvince(area, 33, '浙江省'), 33, '浙江省')
  expect(locationOf(area)).toEqual([place(1, 33)])
  // Each province keeps the region it was chosen from.
  area = withProvince(withRegion(area, '南区', 2), 44, '广东省')
  expect(locationOf(area)).toEqual([place(1, 33), place(2, 44)])
  area = withoutProvince(withoutProvince(area, 33), 44)
  expect(locationOf(area)).toEqual([place(2)])
})

test('keeps saved places, but replaces a whole region', () => {
  const area = areaOf([saved(1), saved(2, 44)])
  expect(area).toMatchObject({ name: '1区', id: 1 })
  expect(locationOf(area)).toEqual([place(1), place(2, 44)])
  expect(locationOf(withProvince(area, 33, '浙江省'))).toEqual([place(2, 44), place(1, 33)])
  expect(locationOf(withRegion(area, '西区', 3))).toEqual([place(2, 44)])
  expect(locationOf(withRegion(areaOf([saved(1)]), '西区', 3))).toEqual([place(3)])
})

test('offers last whole days, counted from now when published again', () => {
  expect([6.6, 0, 7.4].map((days) => daysOffered(1_800_000_000 + days * 86400, 1_800_000_000))).toEqual([7, 0, 7])
  expect(endAfter('7', 1_800_000_000_999)).toBe(1_800_604_800)
})

test.each([
  [{ sub_account_id: 5, subAccount: { name: '吴小满' }, shop_name: '青石桥车行' }, '吴小满'],
  [{ sub_account_id: 5, subAccount: null, shop_name: '青石桥车行' }, '青石桥车行'],
  [{ sub_account_id: 0, shop_name: '远帆汽车' }, '远***'],
  [{ sub_account_id: 0, shop_name: '' }, ''],
])('%j is shown as %s', (quoter, name) => expect(quoterName(quoter)).toBe(name))
