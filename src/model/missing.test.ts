import { expect, test } from 'vitest'
import { missing } from './missing'

const form = { name: '陈先生', phone: '13800138000', cost: 0, price: 12, plate: '', photos: ['a.jpg'] }

test.each([
  [{}, undefined, undefined],
  [{ name: '  ', phone: '' }, 'name', '请输入姓名'],
  [{ phone: '' }, 'phone', '请输入手机号'],
  [{ phone: '138' }, 'phone', '手机号格式错误'],
  [{ cost: Number.NaN }, 'cost', '请输入进价'],
  [{ price: -1, photos: [] }, 'price', '售价低于进价'],
  [{ plate: '苏' }, 'plate', '车牌不正确'],
  [{ photos: [] }, 'photos', '请上传照片'],
])('a form with %o has an error at %s: %s', (change, name, message) => {
  const given = { ...form, ...change }
  const found = missing(given, {
    name: '请输入姓名',
    phone: ['请输入手机号', /^1\d{10}$/g, '手机号格式错误'],
    cost: '请输入进价',
    price: ({ price, cost }) => price < cost && '售价低于进价',
    plate: ['', (plate) => plate.length === 7, '车牌不正确'],
    photos: '请上传照片',
  })
  expect(found).toEqual(name && { name, message })
})
