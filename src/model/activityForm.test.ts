import { expect, test } from 'vitest'
import { activityOf, draftOfActivity } from './activity'
import { activityBody } from './activityForm'

const sent = {
  id: 9,
  title: '周末试驾&#128663;',
  rule: '<p>到店有礼&#127873; 5 &#60; 6</p>',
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

test('an activity that nobody touched goes back as it came', () => {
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

test('an activity without pictures and models has none', () => {
  const draft = draftOfActivity(activityOf({ id: 9, gallery: [], carModel: null }))
  expect([draft.detail_picture, draft.cars]).toEqual([[], []])
})
