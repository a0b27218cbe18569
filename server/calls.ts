import { setTimeout as wait } from 'node:timers/promises'
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { Fields } from './fields'
import type { Account, PlannedAnswer, SentFile } from './records'
import type { World } from './world'

export interface Envelope {
  code: number
  data: unknown
  message: string
}

export const ok = (data: unknown = null, message = '操作成功'): Envelope => ({ code: 0, data, message })

export const fail = (message: string, code = 1, data: unknown = null): Envelope => ({ code, data, message })

/** One page of a list, as `page` and `limit` of the query ask for it. */
export function paged<Row>(
  rows: Row[],
  query: Fields,
  limit = Math.max(1, query.number('limit', 10)),
): { data: Row[]; total: number } {
  const from = (Math.max(1, query.number('page', 1)) - 1) * limit
  return { data: rows.slice(from, from + limit), total: rows.length }
}

export interface Call {
  query: Fields
  body: Fields
  files: SentFile[]
}

export interface SignedCall extends Call {
  account: Account
  token: string
}

type Handler<Of extends Call> = (call: Of) => Envelope | string | Promise<Envelope | string>

type Methods<Of extends Call> = Record<'get' | 'post' | 'put' | 'delete', (path: string, handler: Handler<Of>) => void>

/** Registers the calls of an area, by their paths below /apishop/. A call needs a valid token unless it is `open`. */
export interface Calls extends Methods<SignedCall> {
  open: Methods<Call>
  /** The server itself, for anything but plain calls, such as the chat socket. */
  http: FastifyInstance
}

export type Area = (app: Calls, world: World) => void

declare module 'fastify' {
  interface FastifyRequest {
    call: Call
  }
}

const MAX_REQUESTS = 1000

/** Returns a function that creates the `Calls` of an area. All paths of an area begin with its name. */
export function callsOf(http: FastifyInstance, world: World, isLongRunning = false): (word: string) => Calls {
  http.decorateRequest('call')
  http.addHook('preHandler', async (request, reply) => {
    const path = request.url.replace(/\?.*/, '')
    const { body, files } = await readBody(request)
    const query = new Fields(request.query)
    request.call = { query, body: new Fields(body), files }
    world.requests.push({
      method: request.method,
      path,
      query: query.all,
      // Photos and videos would fill the memory of a server that runs for days.
      ...(isLongRunning ? { body: undefined, files: [] } : { body, files }),
      contentType: request.headers['content-type'] ?? '',
      time: world.now(),
    })
    if (isLongRunning && world.requests.length > MAX_REQUESTS) world.requests.shift()
    const planned = world.takePlannedAnswer(path)
    if (planned) await answerAsPlanned(planned, request, reply)
    else if (world.maintenanceMessage !== null) await reply.send(fail(world.maintenanceMessage, 886))
  })

  // Stored files are sent with their full URL, so that an app from another origin can open them, too.
  http.addHook('onSend', async (request, _reply, payload) =>
    typeof payload === 'string'
      ? payload.replace(/(?<=[",])\/uploads\//g, `${request.protocol}://${request.host}/uploads/`)
      : payload,
  )

  http.setErrorHandler<FastifyError>((error, _request, reply) => {
    if (error.statusCode === 413) return reply.code(200).send(JSON.stringify(fail('文件过大，请重新选择')))
    console.error(error)
    return reply.code(500).send(fail('服务器出错了', 500))
  })

  const methods = <Of extends Call>(
    word: string,
    run: (call: Call, handler: Handler<Of>) => ReturnType<Handler<Of>>,
  ): Methods<Of> => {
    const adder = (method: string) => (path: string, handler: Handler<Of>) => {
      // Paths can differ in the case of their first segment (`usedcar`, `usedCar`). File names can't on every system,
      // so both belong to one area.
      if (path.split('/')[0]?.toLowerCase() !== word.toLowerCase())
        throw new Error(`areas/${word} can't answer ${path}`)
      http.route({ method, url: `/apishop/${path}`, handler: async (request) => run(request.call, handler) })
    }
    return { get: adder('GET'), post: adder('POST'), put: adder('PUT'), delete: adder('DELETE') }
  }

  http.all('/apishop/*', (request, reply) => {
    void reply.code(404).send(fail(`没有这个接口：${request.method} ${request.url.replace(/\?.*/, '')}`, 404))
  })

  return (word) => ({
    http,
    open: methods<Call>(word, (call, handler) => handler(call)),
    ...methods<SignedCall>(word, (call, handler) => {
      const token = call.query.text('my_token')
      const account = world.signedIn(token)
      return account ? handler({ ...call, account, token }) : fail('登录已失效，请重新登录', 401)
    }),
  })
}

async function readBody(request: FastifyRequest): Promise<{ body: unknown; files: SentFile[] }> {
  if (!request.isMultipart()) return { body: parsed(request.body), files: [] }
  const body: Record<string, unknown> = {}
  const files: SentFile[] = []
  for await (const part of request.parts()) {
    if (part.type === 'field') body[part.fieldname] = part.value
    else files.push({ field: part.fieldname, name: part.filename, type: part.mimetype, content: await part.toBuffer() })
  }
  return { body, files }
}

function parsed(body: unknown): unknown {
  if (typeof body !== 'string' || !body) return undefined
  try {
    return JSON.parse(body)
  } catch {
    return body
  }
}

async function answerAsPlanned(planned: PlannedAnswer, request: FastifyRequest, reply: FastifyReply) {
  const { code, message, data, status, delay, until, body, drop } = planned
  if (delay) await wait(delay, undefined, { ref: false })
  await until
  if (drop) {
    reply.hijack()
    request.raw.socket.destroy()
    return
  }
  if (body !== undefined) {
    await reply
      .code(status ?? 200)
      .header('content-security-policy', 'sandbox')
      .type('text/html; charset=utf-8')
      .send(body)
    return
  }
  if (code === undefined && message === undefined && data === undefined && status === undefined) return
  await reply
    .code(status ?? 200)
    .send({ code: code ?? (data === undefined ? 1 : 0), data: data ?? null, message: message ?? '服务暂时不可用' })
}
