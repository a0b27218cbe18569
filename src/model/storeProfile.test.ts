import { expect, test } from 'vitest'
import { profileForm, readProfileForm } from './storeProfile'

const filled = {
  ...profileForm(),
  shopname: '禾岸 & "好车"',
  shopphone: '0571-8899',
  addr: '浙江省杭州市',
  addr_detail: '1 号',
}

test('the second step takes a whole first step and nothing less', () => {
  expect(readProfileForm(JSON.stringify(filled))).toEqual(filled)
  const halves = [{}, [], null, { ...filled, shopname: ' ' }, { ...filled, addr_detail: null }].map((half) =>
    JSON.stringify(half),
  )
  for (const text of [undefined, '', '{"shopname":', ...halves]) expect(readProfileForm(text)).toBeUndefined()
})
