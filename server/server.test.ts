// @vitest-environment node
import { get } from 'node:http'
import fastify from 'fastify'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { admit } from './areas/auth/joining'
import { cardVisitsOf } from './areas/card/visits'
import { customersOf } from './areas/customer/sample'
import { review } from './areas/home/review'
import { createWorld } from './create-world'
import { phoneOf } from './people'
import { serveWorldPage } from './world-page'
import { startServer, type RunningServer } from './index'

let server: RunningServer
let time = Date.parse('2026-03-18T10:00:00+08:00')

beforeEach(async () => {
  server = await startServer({ world: createWorld({ now: () => time }) })
})
afterEach(() => server.close())

interface Reply {
  code: number
  message: string
  data: Record<string, unknown> | null
}

async function call(method: string, path: string, body?: unknown, token = ''): Promise<Reply> {
  const url = `${server.url}${path}${path.includes('?') ? '&' : '?'}my_token=${token}&version=2.5.6&os=android&isShopSub=1`
  const headers = { 'content-type': 'application/json; charset=utf-8' }
  const answer = await fetch(url, { method, headers, body: body === undefined ? undefined : JSON.stringify(body) })
  return (await answer.json()) as Reply
}

const post = (path: string, body?: unknown, token?: string) => call('POST', path, body, token)
const byCode = (phone: string) => ({ phone, code: '123456', login_type: 'captcha', uni_client_id: 'c1' })

async function signUp(phone: string): Promise<string> {
  await post('/apishop/auth/loginSms', { phone })
  expect(await post('/apishop/auth/login', byCode(phone))).toMatchObject({ code: 10005 })
  const { code, data } = await post('/apishop/auth/register', { phone, code: '123456', register_type: 'login' })
  expect(code).toBe(0)
  return String(data?.token)
}

async function upload(content: BlobPart, field = 'idcard'): Promise<Reply> {
  const form = new FormData()
  form.append('fileName', field)
  form.append(field, new Blob([content]), 'photo')
  const answer = await fetch(`${server.url}/apishop/home/upload_image`, { method: 'POST', body: form })
  return JSON.parse(await answer.text()) as Reply
}

const blankRequest = { method: 'GET', path: '', query: {}, body: undefined, files: [], contentType: '', time: 0 }

const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNgAAAAAgABSK+kcQAAAABJRU5ErkJggg==',
  'base64',
)

describe('registration', () => {
  it('adds a new user to a store once its boss agrees', async () => {
    const phone = '13911112222'
    const token = await signUp(phone)
    expect(await call('GET', '/apishop/auth/userInfo', undefined, token)).toMatchObject({ code: 9990 })

    const found = await call(
      'GET',
      `/apishop/auth/shopList?page=1&limit=1000&keyword=${encodeURI('禾岸')}`,
      undefined,
      token,
    )
    const [store] = found.data?.data as { id: number; name: string }[]
    const answer = await post(
      '/apishop/auth/joinToShop',
      { name: '温宁', join_shop_id: store?.id, head_image: '' },
      token,
    )
    expect(answer.code).toBe(0)

    const signIn = async () => {
      await post('/apishop/auth/loginSms', { phone })
      return post('/apishop/auth/login', byCode(phone))
    }
    expect(await signIn()).toMatchObject({ code: 9991, data: { token: expect.any(String) as string } })
    admit(server.world, phone, 'reject', '满员')
    expect(await signIn()).toMatchObject({ code: 9992, message: expect.stringContaining('满员') as string })
    admit(server.world, phone, 'pass')
    const { code, data } = await signIn()
    expect(code).toBe(0)
    expect(await call('GET', '/apishop/auth/userInfo', undefined, String(data?.token))).toMatchObject({
      code: 0,
      data: { name: '温宁', password: '', position_id: 5, info: null, shop: { name: store?.name, is_resource: 0 } },
    })
  })

  it('creates a store, pending review', async () => {
    const token = await signUp('13911113333')
    const form = {
      is_resource: 1,
      shop_type: '',
      name: '温宁',
      id_card: '33010520000229002x',
      enterprise_name: '晴川汽车资源',
      id_card_front_image: 'a',
      id_card_back_image: 'b',
      enterprise_phone: '',
      license_number: '',
      license_image: '',
      zhenmen_image: '',
    }
    const wrongDate = { ...form, id_card: '330105190002290021' }
    expect(await post('/apishop/auth/createShop', wrongDate, token)).toMatchObject({ message: '请检查身份证号码' })
    expect(await post('/apishop/auth/createShop', form, token)).toMatchObject({ code: 0 })
    expect(Object.keys(server.world.requests.at(-1)?.body as object)).toEqual(Object.keys(form))

    const record = () => call('GET', '/apishop/auth/userInfo', undefined, token)
    expect(await record()).toMatchObject({
      data: { position_id: 1, info: { op_idcard_status: 0 }, shop: { is_resource: 1, renzheng_status: '-1' } },
    })
    review(server.world, '13911113333', 'identity', 'reject', '照片模糊')
    expect(await record()).toMatchObject({
      data: { info: { op_idcard_status: 2, op_idcard_bohui_reason: '照片模糊' } },
    })
  })
})

it('refuses codes that are wrong, too old, used or sent for something else', async () => {
  const phone = phoneOf.boss
  const signIn = (code: string) => post('/apishop/auth/login', { ...byCode(phone), code })
  await post('/apishop/auth/resetSms', { phone })
  expect(await signIn('123456')).toMatchObject({ code: 1, message: '请先获取验证码' })
  await post('/apishop/auth/loginSms', { phone })
  expect(await signIn('654321')).toMatchObject({ code: 1, message: '验证码错误' })
  time += 11 * 60 * 1000
  expect(await signIn('123456')).toMatchObject({ code: 1, message: '验证码已过期，请重新获取' })
  await post('/apishop/auth/loginSms', { phone })
  expect(await signIn('123456')).toMatchObject({ code: 0 })
  expect(await signIn('123456')).toMatchObject({ code: 1 })
})

it('requires the old phone number and the old password for changing them', async () => {
  const signIn = (phone: string, password: string) =>
    post('/apishop/auth/login', { phone, password, login_type: 'password' })
  const token = String((await signIn(phoneOf.boss, 'car123456')).data?.token)
  const change = () => call('PUT', '/apishop/home/update_phone', { phone: '13911114444', code: '123456' }, token)

  await post('/apishop/home/new_phone_sms', { phone: '13911114444' }, token)
  expect(await change()).toMatchObject({ code: 1, message: '请先验证原手机号' })
  await post('/apishop/home/old_phone_sms', undefined, token)
  await call('GET', '/apishop/home/check_old_phone?code=123456', undefined, token)
  expect(await change()).toMatchObject({ code: 0 })

  const passwords = { phone: '13911114444', password: 'new-pass1', comfirm_password: 'new-pass1' }
  expect(await post('/apishop/auth/changePassword', { ...passwords, old_password: 'x' }, token)).toMatchObject({
    code: 1,
  })
  await post('/apishop/auth/changePassword', { ...passwords, old_password: 'car123456' }, token)
  expect(await signIn('13911114444', 'car123456')).toMatchObject({ code: 1 })
  expect(await signIn('13911114444', 'new-pass1')).toMatchObject({ code: 0 })
  server.world.expire(token)
  expect(await call('GET', '/apishop/auth/userInfo', undefined, token)).toMatchObject({ code: 401 })
})

it('stores uploaded pictures, and rejects other files', async () => {
  const { code, data } = await upload(pixel)
  expect(code).toBe(0)
  const stored = await fetch(String(data?.url))
  expect(stored.headers.get('content-type')).toBe('image/png')
  expect(Buffer.from(await stored.arrayBuffer())).toEqual(pixel)
  expect(server.world.requests.at(-1)).toMatchObject({ body: { fileName: 'idcard' }, files: [{ field: 'idcard' }] })
  expect(await upload('<script>alert(1)</script>')).toMatchObject({ code: 1, message: '仅支持图片文件' })
})

describe('planned answers', () => {
  const path = '/apishop/index/getSystemConfig'

  it('replace the usual ones for the given number of calls', async () => {
    const { world, url } = server
    world.answerNext(path, { code: 886, message: '系统维护中', times: 2 })
    world.answerNext(path, { status: 502 })
    world.answerNext(path, { body: '<html>' })
    world.answerNext(path, { drop: true })
    expect(await call('GET', path)).toMatchObject({ code: 886, message: '系统维护中' })
    expect(await call('GET', path)).toMatchObject({ code: 886 })
    expect((await fetch(url + path)).status).toBe(502)
    expect(await (await fetch(url + path)).text()).toBe('<html>')
    await expect(fetch(url + path)).rejects.toThrow()
    expect(await call('GET', path)).toMatchObject({ code: 0 })
  })

  it('can be delayed without delaying the shutdown of the server', async () => {
    server.world.answerNext(path, { delay: 100 })
    const start = performance.now()
    expect(await call('GET', path)).toMatchObject({ code: 0 })
    expect(performance.now() - start).toBeGreaterThan(95)
    server.world.answerNext(path, { delay: 60_000 })
    const late = expect(fetch(server.url + path)).rejects.toThrow()
    await expect.poll(() => server.world.requests.length).toBe(2)
    await server.close()
    await late
  })
})

it('triggers outside events over plain HTTP, and escapes names on the page', async () => {
  const event = (name: string, input: object) =>
    fetch(`${server.url}/world/${name}`, { method: 'POST', body: JSON.stringify(input) })
  expect((await event('maintenance', { message: '今晚升级' })).status).toBe(200)
  expect(await call('GET', '/apishop/car/pinpaiList')).toMatchObject({ code: 886, message: '今晚升级' })
  expect((await event('admit', { account: phoneOf.boss, verdict: 'pass' })).status).toBe(400)
  Object.assign(server.world.accounts[0] ?? {}, { name: '<img src=x>' })
  expect(await (await fetch(`${server.url}/world`)).text()).not.toContain('<img')
})

it('serves /world only to this computer, except for payments reported by phones', async () => {
  const http = fastify()
  serveWorldPage(http, createWorld())
  const statusFor = async (remoteAddress: string, method: 'GET' | 'POST', url: string) =>
    (await http.inject({ method, url, remoteAddress })).statusCode
  for (const here of ['127.0.0.1', '::1', '::ffff:127.0.0.1']) expect(await statusFor(here, 'GET', '/world')).toBe(200)
  const phone = '192.168.1.27'
  expect(await statusFor(phone, 'GET', '/world')).toBe(403)
  expect(await statusFor(phone, 'POST', '/world/expire')).toBe(403)
  expect(await statusFor(phone, 'POST', '/world/paid')).toBe(400)
})

it('gives uploaded pages and other sites no access to the app or /world', async () => {
  const { world, url } = server
  const page = '<script>parent.localStorage.getItem("app:Jtoken")</script>'
  const policies = async (type: string) => {
    world.uploads.set('letter', { type, content: page })
    const { headers } = await fetch(`${url}/uploads/letter`)
    return [headers.get('x-content-type-options'), headers.get('content-security-policy')?.split(' ')[0]]
  }
  for (const type of ['text/html', '*/*', 'image/svg+xml', 'application/msword', 'image/png, text/html'])
    expect([type, ...(await policies(type))]).toEqual([type, 'nosniff', 'sandbox'])
  expect(await policies('image/png')).toEqual(['nosniff', undefined])

  const path = '/apishop/index/getSystemConfig'
  world.answerNext(path, { body: page })
  expect((await fetch(url + path)).headers.get('content-security-policy')).toBe('sandbox')

  const requestFrom = (origin: string, method = 'GET', at = '') =>
    fetch(`${url}/world${at}`, { method, headers: { origin } })
  expect((await requestFrom('https://example.com')).status).toBe(403)
  expect((await requestFrom('null', 'POST', '/answerAsUsual')).status).toBe(403)
  expect((await requestFrom(url, 'POST', '/answerAsUsual')).status).toBe(200)
})

it('serves /world only under local host names, and keeps few requests when running for long', async () => {
  const world = createWorld()
  const running = await startServer({ world, isLongRunning: true })
  const statusFor = (host: string) =>
    new Promise((resolve) =>
      get({ port: running.port, path: '/world', headers: { host } }, (answer) => resolve(answer.resume().statusCode)),
    )
  expect(await statusFor(`example.com:${running.port}`)).toBe(403)
  expect(await statusFor(`localhost:${running.port}`)).toBe(200)

  world.requests = Array.from({ length: 1000 }, () => ({ ...blankRequest, path: '/old' }))
  await fetch(`${running.url}/apishop/auth/loginSms`, { method: 'POST', body: '{"phone":"13900000001"}' })
  expect(world.requests).toHaveLength(1000)
  expect(world.requests.at(-1)).toMatchObject({ path: '/apishop/auth/loginSms', body: undefined, files: [] })
  await running.close()
})

it('keeps the data of stores apart, and rejects invalid payments', async () => {
  const { world } = server
  const [own = '', other = ''] = [phoneOf.boss, phoneOf.provider].map((phone) =>
    world.signIn(world.requireAccount(phone)),
  )
  const ask = async (token: string, method: string, path: string, body?: object) =>
    (await call(method, `/apishop/${path}`, body, token)) as { code: number; data: unknown }
  const tags = async (token: string) => (await ask(token, 'GET', 'customer/intentionTagList?')).data as unknown[]
  const count = (await tags(own)).length
  expect(await ask(other, 'DELETE', 'customer/delIntentionTag?id=1')).toMatchObject({ code: 0 })
  expect([(await tags(own)).length, (await tags(other)).length]).toEqual([count, count - 1])

  const met = customersOf(world).find(
    ({ user_id }) => user_id > 0 && !cardVisitsOf(world).some((visit) => visit.user_id === user_id),
  )
  const info = (token: string) => ask(token, 'GET', `user/info?userID=${met?.user_id}`)
  expect((await info(own)).data).toMatchObject({ phone: met?.phone })
  expect((await info(other)).data).toMatchObject({ phone: expect.stringContaining('****') })

  for (const [path, body] of [
    ['finance/withdrawApply', { withdraw_type: 3, amount: '1.005' }],
    ['coin/recharge', { money: '1.005', payType: 1 }],
    ['coinsystem/coin_to_user', { coin_count: 5000, user_id: 5 }],
  ] as const)
    expect([path, (await ask(own, 'POST', path, body)).code]).toEqual([path, 1])
})

it.each([
  ['', 200, '0123456789', null],
  ['bytes=0-', 206, '0123456789', 'bytes 0-9/10'],
  ['bytes=2-4', 206, '234', 'bytes 2-4/10'],
  ['bytes=7-99', 206, '789', 'bytes 7-9/10'],
  ['bytes=-3', 206, '789', 'bytes 7-9/10'],
  ['bytes=10-', 416, '', 'bytes */10'],
  ['bytes=0-1,4-5', 200, '0123456789', null],
])('answers the range "%s" of a video with status %i', async (range, status, text, part) => {
  server.world.uploads.set('video.webm', { type: 'video/webm', content: Buffer.from('0123456789') })
  const answer = await fetch(`${server.url}/uploads/video.webm`, { headers: { range } })
  expect([answer.status, await answer.text(), answer.headers.get('content-range')]).toEqual([status, text, part])
})
