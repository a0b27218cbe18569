import { expect, test } from 'vitest'
import {
  wantedCarDetailOf,
  wantedCarPreview,
  wantedCarOf,
  wantedCarState,
  hasFreshMatches,
  wantedUntil,
} from './wantedCar'

const NOON = new Date(2026, 2, 18, 12).getTime() / 1000

test('the validity starts at the last renewal, or at the creation', () => {
  const wantedCar = { id: 1, createtime: NOON, youxiaoqi: '24' }
  expect(wantedUntil(wantedCarOf({ ...wantedCar, releasetime: 0 }))).toBe(NOON + 86400)
  expect(wantedUntil(wantedCarOf({ ...wantedCar, releasetime: NOON + 60 }))).toBe(NOON + 86460)
  expect(wantedUntil(wantedCarOf({ ...wantedCar, status: '2' }))).toBe(0)
})

test.each([
  ['0', '寻车中', '寻车中'],
  [1, '寻车中', '寻车中'],
  ['2', '已过期', '已过期'],
  ['3', '已成交', '已完成'],
])('status %j', (status, inList, inDetail) => {
  const wantedCar = wantedCarOf({ id: 1, status })
  expect([wantedCarState(wantedCar, '已成交'), wantedCarState(wantedCar, '已完成')]).toEqual([inList, inDetail])
})

test.each([
  [{}, true],
  [{ releasetime: 0 }, true],
  [{ releasetime: NOON - 86400 }, false],
  [{ match_count: 0 }, false],
  [{ status: '2' }, false],
])('announces matches on the first day only: %j', (change, isTold) => {
  const wantedCar = wantedCarOf({ id: 1, status: '1', match_count: 3, releasetime: NOON, createtime: NOON, ...change })
  expect(hasFreshMatches(wantedCar, new Date((NOON + 3600) * 1000))).toBe(isTold)
})

test('fills in missing parts of a detail', () => {
  const sent = {
    id: 1,
    logo_image: 'a.png',
    fullname: '行川',
    subAccount: null,
    offerList: [{ id: 5, subAccount: null }],
  }
  expect(wantedCarDetailOf(sent)).toMatchObject({
    pinpai: { logo_image: 'a.png' },
    carxing: { fullname: '行川' },
    subAccount: { name: '' },
    offerList: [{ id: 5, subAccount: { phone: '' }, shop: { op_phone: '' } }],
  })
  expect(wantedCarDetailOf({ id: 1 }).offerList).toEqual([])
})

test('a row without price and validity gives no preview', () => {
  const found = { id: 1, fullname: '行川', waiguan: '珠光白', releasetime: NOON }
  expect(wantedCarPreview(found)).toBeUndefined()
  expect(wantedCarPreview({ ...found, price: '159800', youxiaoqi: 24 })?.price).toBe(159_800)
})
