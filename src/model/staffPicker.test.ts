import { expect, test } from 'vitest'
import { pickerAction } from './staffPicker'

test.each([
  ['all_order', '', 'staffObj'],
  ['partner', '', 'staffObj'],
  ['helpTheSingle', '', 'helpTheSingle'],
  ['followPeople', '', 'followPeople'],
  ['allocationClue', '', 'refreshClueBatch refreshPublicClue, 1 back'],
  ['allocationClue', 'detail', 'refreshPublicClue, 2 back'],
  ['allocationCustomer', 'detail', 'refreshPublicCustomer, 2 back'],
  ['shop_customer', '', 'refreshMyCustomer, 2 back'],
  ['car_order_shop_danbao_buyer', '', 'refreshXiansuoList, 1 back'],
  ['shop_used_car_resource_order', '', 'refreshXiansuoList, 1 back'],
])('%s %s: %s', (type, subType, expected) => {
  const action = pickerAction(type, subType)
  expect(action.does === 'emit' ? action.event : `${action.events.join(' ')}, ${action.leave} back`).toBe(expected)
})
