import { afterEach, expect, test, vi } from 'vitest'
import { ProxyFallback } from './ProxyFallback'
import { ValidatorUtils } from './ValidatorUtils'
import { check, type FieldRule } from './schema'
import { $validator } from '.'

const phone: FieldRule[] = [
  { required: true, message: '请输入手机号', trigger: ['change', 'blur'] },
  { validator: $validator.isMobile, message: '手机号码不正确', trigger: 'blur' },
]
const code: FieldRule[] = [{ required: true, min: 6, max: 6, message: '请输入验证码' }]
const form = () => ({ phone: '', code: '12', remark: '' })

afterEach(() => void vi.unstubAllGlobals())

test('check returns the first message of a rule list', () => {
  expect(['', '  ', '138', '13800138000'].map((value) => check(phone, value))).toEqual([
    '请输入手机号',
    '请输入手机号',
    '手机号码不正确',
    undefined,
  ])
  expect([12345, 123456, '1234567'].map((value) => check(code, value))).toEqual([
    '请输入验证码',
    undefined,
    '请输入验证码',
  ])
  expect(check(phone, '138', 'change')).toBeUndefined()
  expect(check([{ validator: $validator.isMobile }], '138')).toBe('手机格式不正确')
})

test('optional fields may be empty, lists count their entries, and global patterns can be used repeatedly', () => {
  const optional: FieldRule[] = [{ min: 2, pattern: /^\d+$/g, message: '不对' }]
  expect([check(optional, ''), check(optional, '12'), check(optional, '12'), check(optional, 'ab')]).toEqual([
    undefined,
    undefined,
    undefined,
    '不对',
  ])
  expect([[], ['a'], ['a', 'b']].map((list) => check([{ required: true, max: 1, message: '一张' }], list))).toEqual([
    '一张',
    undefined,
    '一张',
  ])
})

test('validate rejects with one error a field and keeps the messages', async () => {
  const utils = new ValidatorUtils({ rules: { phone, code }, data: form() })
  await expect(utils.validate()).rejects.toEqual([
    { field: 'phone', message: '请输入手机号' },
    { field: 'code', message: '请输入验证码' },
  ])
  utils.Data.code = '123456'
  await expect(utils.validate(['code', 'remark'])).resolves.toEqual(['code', 'remark'])
  await expect(utils.validate('constructor')).resolves.toBe('constructor')
  expect(utils.ErrMsg).toEqual({ phone: '请输入手机号', code: undefined })
})

test('writing a field validates that field alone', () => {
  const data = form()
  const errMsg = {}
  const utils = new ValidatorUtils({ rules: { phone, code }, data, errMsg })
  Object.assign(utils.data, { phone: '138' })
  expect(errMsg).toEqual({ phone: '手机号码不正确' })
  Object.assign(utils.data, { phone: '13800138000' })
  expect(errMsg).toEqual({ phone: undefined })
  expect(data.phone).toBe('13800138000')
})

test('setRules replaces all rules or adds to them', async () => {
  const utils = new ValidatorUtils({ rules: { phone }, data: form(), automatic: false })
  utils.setRules({ code }, false)
  expect([...utils.Validators.keys()]).toEqual(['phone', 'code'])
  utils.setRules({ code })
  expect([...utils.Validators.keys()]).toEqual(['code'])
})

test('without Proxy, the copy of an object passes reads and writes to the handler', () => {
  vi.stubGlobal('Proxy', undefined)
  const utils = new ValidatorUtils({ rules: { phone }, data: form() })
  vi.unstubAllGlobals()
  expect(utils.data).toBeInstanceOf(ProxyFallback)
  expect(utils.Data.code).toBe('12')

  const target = { name: '车', tags: ['a'], at: new Date(0) }
  const set = vi.fn(() => true)
  const holder = new ProxyFallback(target, { get: (record, field) => `${field}:${Reflect.get(record, field)}`, set })
  expect(holder.targetCopy).toEqual({ name: '车', tags: { 0: 'a' }, at: target.at })
  const watched = holder.init()
  watched.name = '船'
  expect(set).toHaveBeenCalledWith(target, 'name', '船')
  expect(watched.name).toBe('name:车')
})
