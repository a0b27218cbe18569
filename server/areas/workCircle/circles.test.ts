// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../..'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { FIRST_CIRCLE, FIRST_COMMENT } from './notices'

const server = await startServer()
afterAll(() => server.close())

const call = (phone: string, method: string, path: string, body?: object) =>
  request<{ total: number }>(server, phone, path, body, method)

const reply = { commentID: FIRST_COMMENT, content: '可以', replyID: FIRST_COMMENT }

test.each([
  ['GET', `workCircle/info?id=${FIRST_CIRCLE}`, undefined],
  ['GET', `workCircle/commentList?gzqID=${FIRST_CIRCLE}`, undefined],
  ['GET', `customerCircle/commentInfo?commentID=${FIRST_COMMENT}`, undefined],
  ['POST', 'workCircle/replyComment', reply],
  ['DELETE', `workCircle/delComment?commentID=${FIRST_COMMENT}`, undefined],
  ['DELETE', `workCircle/delete?id=${FIRST_CIRCLE}`, undefined],
])('%s %s works only for the own store', async (method, path, body) => {
  expect((await call(phoneOf.dealer, method, path, body)).code).toBe(1)
  if (method === 'GET' || body) expect((await call(phoneOf.boss, method, path, body)).code).toBe(0)
})

test("employees can't delete posts of the boss", async () => {
  const path = `workCircle/delete?id=${FIRST_CIRCLE}`
  expect(await call(phoneOf.manager, 'DELETE', path)).toMatchObject({ code: 1, message: '只能删除自己发布的动态' })
  expect((await call(phoneOf.boss, 'DELETE', path)).code).toBe(0)
})
