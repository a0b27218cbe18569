import { expect, test } from 'vitest'
import { usedCarDetailOf } from './usedCar'
import { blankUsedCarForm, lacksPrice, priceError, pricesError, usedCarBody, usedCarFormOf } from './usedCarForm'

const car = usedCarDetailOf({
  id: 7,
  carxing_id: 3,
  carxing: { fullname: '北岭 山行', price: 189_800 },
  gallery: [{ id: 1, img_path: '/a.png' }],
  licensed_city: 330100,
  first_licensed_time: 1_640_966_400,
  mileage: 52_345,
  transfer_num: 2,
  desc: '一手车👍 &#60;b&#62;',
  trade_price: 128_040,
  marketing_price: 0,
  use_nature: 2,
  addr_longitude: 120.1536,
})

test('an unchanged offer is sent back unchanged', () => {
  const form = usedCarFormOf(car)
  expect(form).toMatchObject({
    mileage: '5.23',
    trade_price: '12.80',
    marketing_price: '',
    desc: '一手车👍 &#60;b&#62;',
  })
  const { first_licensed_time, mileage, transfer_num, desc, trade_price, marketing_price, use_nature } = car
  expect(usedCarBody(form, car)).toMatchObject({
    ...{ first_licensed_time, mileage, transfer_num, desc, trade_price, marketing_price, use_nature },
    resourceID: 7,
    picture: ['/a.png'],
    addr_longitude: 120.1536,
  })
  expect(usedCarBody(form, car)).not.toHaveProperty('carxing_id')
})

test('converts 万 to exact yuan and kilometres', () => {
  const form = { ...blankUsedCarForm(), carxing_id: 3, mileage: '5.23', trade_price: '19.99', desc: '好车👍' }
  const body = usedCarBody(form)
  expect(body).toMatchObject({ mileage: 52_300, trade_price: 199_900, transfer_num: 0, desc: '好车👍' })
  expect(body).toMatchObject({ resourceID: '', carxing_id: 3 })
  expect(JSON.stringify(body)).not.toContain('addr_area')
  expect(usedCarBody({ ...usedCarFormOf(car), trade_price: '12.8' }, car)).toMatchObject({ trade_price: 128_000 })
})

test.each([
  ['30', 200_000, undefined],
  ['30.01', 200_000, '同行价不能高于指导价的50%，请重新输入'],
  ['0.05', 200_000, '同行价不能低于1000元，请确定输入是否正确'],
  ['', 200_000, '同行价不能为空'],
  ['30.01', 0, undefined],
])('a price of %s万 with a guide price of %i yuan', (typed, guide, error) => {
  expect(priceError('trade_price', typed, guide)).toEqual(error)
})

test.each([
  // Peer price and sales price of a car of 100,000 yuan: whether the button is disabled, and the message of a tap.
  ['', '', true, '同行价不能为空'],
  ['6.7', '', false, '销售价不能为空'],
  ['6.7', '67', true, '销售价不能高于指导价的50%，请重新输入'],
  ['67', '6.7', true, '同行价不能高于指导价的50%，请重新输入'],
  ['0.05', '6.7', true, '同行价不能低于1000元，请确定输入是否正确'],
])('prices of %s and %s万', (trade_price, marketing_price, waits, message) => {
  const form = { price: 100_000, trade_price, marketing_price }
  expect([lacksPrice(form), pricesError(form)?.message]).toEqual([waits, message])
})
