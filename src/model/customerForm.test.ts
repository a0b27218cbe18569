import { describe, expect, test } from 'vitest'
import { customerFrom } from './customer'
import * as forms from './customerForm'
import { missing } from './missing'

const filled = (more: Partial<forms.CustomerForm> = {}): forms.CustomerForm => ({
  ...forms.blankForm(),
  phone: '13900001234',
  ...more,
})
const wrongWechat = '微信号为6至20位,以字母开头,字母,数字,减号,下划线'

test.each([
  [{ phone: '' }, '请填写客户手机号', '请输入手机号'],
  [{ phone: '12900001234' }, '手机号码格式错误', '手机号码格式错误'],
  [{ wechat: 'a1234' }, wrongWechat, wrongWechat],
  [{ wechat: '1a23456' }, wrongWechat, wrongWechat],
  [{ wechat: `a${'1'.repeat(20)}` }, wrongWechat, wrongWechat],
  [{ wechat: 'a_1234' }, undefined, undefined],
  [{}, undefined, undefined],
])('%o: error for a customer %s, for a lead %s', (more, customer, lead) => {
  const errors = [forms.customerNeeds, forms.leadNeeds].map((needs) => missing(filled(more), needs)?.message)
  expect(errors).toEqual([customer, lead])
})

test.each([
  [{ name: '' }, '请填写称呼或昵称'],
  [{ phone: '' }, '请填写客户手机号'],
  [{ phone: '1', customerStatus: null }, '请选择客户状态'],
  [{ phone: '1', customerSource: null }, '请选择客户来源'],
  [{ phone: '12345678901' }, '手机号码格式错误'],
  [{ wechat: 'a1234' }, '微信号格式仅限英文字符及数字'],
  [{ wechat: `a${'1'.repeat(20)}` }, '微信号长度在20位内'],
  [{ wechat: `a${'1'.repeat(19)}` }, undefined],
])('converting a lead with %o: %s', (more, error) => {
  const ready = { name: '何', customerStatus: { id: 1, value: '', explain: '' }, customerSource: { id: 3, name: '' } }
  expect(forms.conversionError(filled({ ...ready, ...more }))?.message).toBe(error)
})

describe('request bodies', () => {
  const tag = { groupName: '', groupID: 1, id: 101, name: '高意向', color_val: '' }

  test('an unchanged record is sent back unchanged', () => {
    const record = customerFrom({
      id: 7,
      customer_name: '何文舟',
      phone: '13900001234',
      status: 2,
      statusText: { value: '忠诚客户' },
      source: '3',
      sourceText: '车展',
      tag: [{ tag_id: 101, name: '高意向' }],
      attachment: [{ id: 1, file_path: '/a.png' }],
      assistant_sub_account_id: 5,
    })
    const form = filled(forms.formOf(record))
    const common = { id: 7, name: '何文舟', phone: '13900001234', wechat: '', source: '3', recommender: '', remark: '' }
    const attachment = ['/a.png']
    expect(forms.changedCustomer(7, form)).toEqual({
      ...common,
      status: '2',
      tags: [101],
      assistant_sub_account_id: 5,
      attachment,
    })
    expect(forms.changedLead(7, form)).toEqual(common)
  })

  test('the phone number replaces a missing name, and unselected fields are omitted', () => {
    const sent = JSON.parse(JSON.stringify(forms.newCustomer(filled({ tags: [tag] }))))
    expect(sent).toMatchObject({ name: '13900001234', tags: [101], intention: {}, is_temporary: 0 })
    expect(sent).not.toHaveProperty('status')
    expect(sent).not.toHaveProperty('source')
  })

  test('the old car is sent for trade-ins only', () => {
    const chosen = { customerID: 0, source: 'manual', carxingID: 8, oldCarxingID: 9, carxingName: '行川' } as const
    const intention = (business: 'new_car' | 'displace') => forms.chosenIntention({ ...chosen, business }).intention
    expect(intention('new_car')).toEqual({ carxingID: 8, businessType: 'new_car' })
    expect(intention('displace')).toEqual({ carxingID: 8, businessType: 'displace', oldCarxingID: 9 })
  })

  test('a converted lead keeps the names of its products', () => {
    const intention = (likeProduct: string[]) => forms.convertedLead(7, filled({ likeProduct })).intention
    expect([intention([]), intention(['七座SUV', '纯电轿车'])]).toEqual(['', '七座SUV,纯电轿车'])
  })
})
