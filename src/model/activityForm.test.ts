import { expect, test } from 'vitest'
import { activityOf, draftOfActivity } from './activity'
import { activityBody, priced, unpriced, type ActivityPrice } from './activityForm'

const sent = {
  id: 9,
  title: '周末试驾🚗',
  rule: '<p>到店有礼🎁 5 &#60; 6</p>',
  status: 1,
  start_time: 1790000000,
  end_time: 1790080000,
  show_picture: '/cover.png',
  gallery: [{ img_path: '/b.png' }, { img_path: '/a.png' }],
  carModel: [
    { carxing_id: 7, marketing_price: 158000, margin_price: -1200, carxing: { fullname: '行川', price: 156800 } },
    { carxing_id: 8, marketing_price: 52345, margin_price: 0.5, carxing: { fullname: '小满', price: 52345.5 } },
  ],
}

test('an unchanged activity is sent back unchanged', () => {
  const draft = draftOfActivity(activityOf(sent))
  expect(draft.title).toBe('周末试驾🚗')
  expect(draft.cars.map(({ marketing_price }) => marketing_price)).toEqual([15.8, 5.2345])
  expect(activityBody(draft)).toEqual({
    title: sent.title,
    rule: sent.rule,
    show_picture: '/cover.png',
    detail_picture: ['/b.png', '/a.png'],
    start_time: 1790000000,
    end_time: 1790080000,
    cars: sent.carModel.map(({ carxing_id, marketing_price, margin_price }) => ({
      carxing_id,
      marketing_price,
      margin_price,
    })),
  })
})

test('converts an activity without pictures and models', () => {
  const draft = draftOfActivity(activityOf({ id: 9, gallery: [], carModel: null }))
  expect([draft.detail_picture, draft.cars]).toEqual([[], []])
})

const [large, tooLarge] = ['优惠价超过指导价的30%，请确定输入是否正确', '优惠超50%无法发布，请重新输入']

test.each<[ActivityPrice, string, object?, string?]>([
  // A discount in yuan, or a price in 万.
  ['margin_price', '50000', { marketing_price: '5.00' }],
  ['margin_price', '40000', { marketing_price: '6.00' }, large],
  ['margin_price', '60000', undefined, tooLarge],
  ['margin_price', '0', { marketing_price: '10.00' }],
  ['margin_price', '12345.5', { marketing_price: '8.76545' }],
  ['margin_price', '-', undefined],
  ['marketing_price', '9.99', { margin_price: '100' }],
  ['marketing_price', '10', { margin_price: '0' }],
  ['marketing_price', '12', { margin_price: '-20000' }],
  ['marketing_price', '', undefined],
])('for a car of 100000 yuan, %s %s', (field, typed, other, message) => {
  const model = unpriced({ id: 1, full_name: '', fullname: '', price: 100_000, year: '', resource_count: 0 })
  const { prices, message: said } = priced({ ...model, [field]: typed }, field)
  expect(prices).toEqual(other && { ...other, checkPrice: false })
  expect(said).toBe(message)
})
