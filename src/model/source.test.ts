import { expect, test } from 'vitest'
import { hasFreshWantedCars, ownSourceOf, placesOf, sellerOf, sourceOf } from './source'

const shownTexts = (sent: object) => {
  const source = sourceOf(sent)
  return [source.carxing.fullname, source.color_name, source.interior_color_name, sellerOf(source), placesOf(source)]
}

test('normalizes offers from all lists', () => {
  const everywhere = '车在全国 销全国'
  expect(
    shownTexts({
      carxing: { fullname: '行川' },
      color_name: '白',
      interior_color_name: '黑',
      subAccount: { name: '吴小满' },
      shop: { name: '青石桥' },
    }),
  ).toEqual(['行川', '白', '黑', '吴小满', everywhere])
  expect(
    shownTexts({
      fullname: '行川',
      color: '白',
      neishi_color: '',
      shop_name: '青石桥',
      resourceLocation: [{ big_area_name: '华东区' }],
      salesLocation: [],
    }),
  ).toEqual(['行川', '白', '', '青石桥', '车在华东区 销全国'])
  expect(shownTexts({ fullname: '行川', waiguanColorName: '白', neishiColorName: '黑', shopName: '青石桥' })).toEqual([
    '行川',
    '白',
    '黑',
    '青石桥',
    everywhere,
  ])
  expect(shownTexts({ carxing: null, colorName: '白', interiorColorName: null, subAccount: null })).toEqual([
    '',
    '白',
    '',
    '',
    everywhere,
  ])
})

test('private buyers see an offer only if the server allows it, and matches count on its first day', () => {
  expect([1, '1', true, undefined].map((canSync) => ownSourceOf({ id: 1, canSync }).isSyncable)).toEqual([
    true,
    false,
    false,
    false,
  ])
  const noon = new Date(2026, 2, 18, 12)
  const offered = (hoursAgo: number, xunche: number, wait_offer: number) =>
    ownSourceOf({ releasetime: noon.getTime() / 1000 - hoursAgo * 3600, match: { xunche, wait_offer } })
  expect(hasFreshWantedCars(offered(11, 2, 0), noon)).toBe(true)
  expect(hasFreshWantedCars(offered(11, 0, 0), noon)).toBe(false)
  expect(hasFreshWantedCars(offered(13, 2, 2), noon)).toBe(false)
})
