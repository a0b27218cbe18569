import { expect, test, vi } from 'vitest'
import { blankOffer, offerBody, offerFrom, withModel } from './offer'
import { sourceDetailOf } from './sourceDetail'

const nowhere = [{ big_area_id: 0, province_id: 0 }]

test('an untouched form sends its defaults', () => {
  vi.setSystemTime(1_800_000_000_000)
  expect(offerBody(blankOffer())).toEqual({
    pinpai_id: 0,
    carxing_id: 0,
    color_id: 0,
    neishi_color_id: 0,
    overtime: 1_800_604_800,
    remark: '',
    purchase_price: '',
    resource_status: 1,
    procedure_type: '2',
    insurance: 1,
    resourceLocation: nowhere,
    salesLocation: nowhere,
  })
  vi.useRealTimers()
})

test('a published offer is sent back unchanged', () => {
  const shanghai = { big_area_id: 1, big_area_name: '东区', province_id: 310000, province_name: '上海市' }
  const sent = {
    carxing: { fullname: '山行' },
    carxing_id: 7,
    carxing_price: '122800',
    purchase_price: '110800',
    insurance: '裸车',
    procedure_type: '手续15天内',
    resource_status: '期货',
    releasetime: 1_800_000_000,
    overtime: 1_800_000_000 + 6.6 * 86400,
    resourceLocation: [shanghai],
    salesLocation: [{ ...shanghai, province_id: 0, province_name: '' }],
  }
  const offer = offerFrom(sourceDetailOf(sent))
  expect(offer.youxiaoqiValue).toBe('7')
  expect(offerBody(offer)).toMatchObject({
    carxing_id: 7,
    purchase_price: 110800,
    insurance: 0,
    procedure_type: '3',
    resource_status: 2,
    resourceLocation: [{ big_area_id: 1, province_id: 310000 }],
    salesLocation: [{ big_area_id: 1, province_id: 0 }],
  })
})

test('another car resets colours and price', () => {
  const model = { id: 9, full_name: '行川', fullname: '', price: 139800, year: '', resource_count: 0, pinpai_id: 4 }
  expect(withModel(model)).toMatchObject({
    carxing_id: 9,
    pinpai_id: 4,
    price: 139800,
    chengjiaojia: '',
    waiguan: '',
    color_id: 0,
  })
})
