import { beforeEach, expect, test, vi } from 'vitest'
import { storeMassMessage } from '@/calls/batchsend'
import { rewardPartner } from '@/calls/coinsystem'
import { replyFromTask } from '@/calls/workCircle'
import { orElse, together } from '@/runtime/answer'
import { get, post, postFor, readAnyCode, rowsAt } from '@/utils/call'

const request = vi.hoisted(() => vi.fn())
vi.mock('@/utils/request', () => ({ request }))
const reply = (sent: object | undefined) => request.mockResolvedValue(sent)
beforeEach(() => void request.mockReset())

test.each([
  ['success', { code: 0, data: 7, message: '保存成功' }, { data: 7, message: '保存成功' }],
  ['a code as text', { code: '0', data: 7 }, { data: 7 }],
  ['no code at all', { code: '', data: 7, message: '' }, { failed: '加载失败' }],
  ['a refusal under another name', { code: 1, data: null, msg: '手机号已存在' }, { failed: '手机号已存在' }],
  [
    'no answer',
    { message: '网络连接失败', unconfirmed: true, isShown: true },
    { failed: '网络连接失败', unconfirmed: true, isShown: true },
  ],
  ['a session that is over anyway', undefined, { failed: '', isShown: true }],
])('%s', async (_case, sent, answer) => {
  reply(sent)
  expect(await get('thing')).toEqual({ ...('data' in answer && { message: '' }), ...answer })
})

test('accepts other success codes, and passes on data of refusals', async () => {
  reply({ code: 10005, data: { token: 'a' }, message: '未注册' })
  expect(await post('thing', {}, { success: 10005 })).toMatchObject({ data: { token: 'a' } })
  expect(await postFor({ 10005: 'register' }, 'thing', {})).toEqual({
    failed: '未注册',
    outcome: 'register',
    sent: { token: 'a' },
  })
  const reward = { coin_count: '5000', star_count: 5, user_id: 7 }
  reply({ code: 1, data: 1, msg: '' })
  expect(await rewardPartner('', reward)).toEqual({ data: 1 })
  reply({ code: 0, data: 0, msg: '金币不足' })
  expect(await rewardPartner('', reward)).toEqual({ failed: '金币不足' })
  reply({ code: 1, data: [3], message: '' })
  expect(await readAnyCode((sent) => sent, 'thing')).toMatchObject({ data: [3] })
})

test('reads lists with or without a total, and skips invalid rows', async () => {
  const rows = [{ id: 1 }, null, { id: '' }, {}, { id: 2 }]
  reply({ code: 0, data: { data: rows, total: '12' } })
  expect(await rowsAt((sent) => sent, 'things')).toEqual({ data: [{ id: 1 }, { id: 2 }], total: 12, received: 5 })
  reply({ code: 0, data: rows })
  expect(await rowsAt((sent) => sent, 'things')).toMatchObject({ total: undefined, received: 5 })
  reply({ code: 0, data: null })
  expect(await rowsAt((sent) => sent, 'things')).toEqual({ data: [], total: 0, received: 0 })
})

test('sends emoji unchanged, except in texts that the server stores with entities', async () => {
  reply({ code: 0, data: [] })
  const name = '阿楠🚗'
  await get('things', { name })
  const url = `/apishop/things?name=${encodeURIComponent(name)}`
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ url }))
  const message = {
    content: '到店🚗',
    img_path: [],
    to: [{ uid: 7, name, type: '客户', head_image: '', contacts_type: 1 }],
  }
  await storeMassMessage(message)
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ data: { ...message, content: '到店&#128663;' } }))
  const answer = { commentID: 7, content: '到店🚗', replyID: 9 }
  await replyFromTask(answer)
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ data: answer }))
})

test('combines several calls into one answer', async () => {
  const car = Promise.resolve({ data: '山行' })
  const price = Promise.resolve({ failed: '加载失败' })
  expect(await together({ car, price: { data: 12 } }, ({ car, price }) => `${car} ${price}`)).toEqual({
    data: '山行 12',
  })
  expect(await together({ car, price })).toEqual({ failed: '加载失败' })
  expect(await together({ car, price: orElse(price, 0) })).toEqual({ data: { car: '山行', price: 0 } })
})
