import { resolve } from 'node:path'
import multipart from '@fastify/multipart'
import serveFiles from '@fastify/static'
import fastify, { type FastifyReply } from 'fastify'
import { areas } from './areas'
import { callsOf } from './calls'
import { createWorld } from './create-world'
import { createStates } from './state'
import type { World } from './world'
import { serveWorldPage } from './world-page'

const MINUTE = 60_000
const LARGEST_UPLOAD = 50 * 1024 * 1024
/** File types that browsers never open as a web page. */
const HARMLESS = /^(image\/(png|jpeg|gif|webp|heic)|(audio|video)\/[\w-]+|application\/pdf)$/

export interface ServerOptions {
  /** 0 takes any free port. */
  port?: number
  host?: string
  /** Folder of the built app, served from the same address. */
  dist?: string
  world?: World
  /** For a server that runs for long: keeps only the latest requests, without their bodies. */
  isLongRunning?: boolean
}

export interface RunningServer {
  url: string
  port: number
  world: World
  close(): Promise<void>
}

/** Supports range requests, which video players use for seeking. All others get the whole file. */
function sendPart(reply: FastifyReply, range = '', file: Buffer) {
  reply.header('accept-ranges', 'bytes')
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? []
  if (!from && !to) return reply.send(file)
  const first = from ? Number(from) : Math.max(0, file.length - Number(to))
  const last = from && to ? Math.min(Number(to), file.length - 1) : file.length - 1
  if (first > last) return reply.code(416).header('content-range', `bytes */${file.length}`).send()
  reply.code(206).header('content-range', `bytes ${first}-${last}/${file.length}`)
  return reply.send(file.subarray(first, last + 1))
}

export async function startServer(options: ServerOptions = {}): Promise<RunningServer> {
  const { port = 0, host = '127.0.0.1', dist, world = createWorld(), isLongRunning } = options
  const answers = await areas()
  // No timeout: a busy machine may need longer.
  const http = fastify({ forceCloseConnections: true, pluginTimeout: 0, bodyLimit: LARGEST_UPLOAD })

  http.removeAllContentTypeParsers()
  http.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) => done(null, body))
  await http.register(multipart, { limits: { fileSize: LARGEST_UPLOAD } })

  http.addHook('onRequest', async (request, reply) => {
    reply.header('access-control-allow-origin', '*')
    if (request.method !== 'OPTIONS') return
    reply.header('access-control-allow-methods', 'GET, POST, PUT, DELETE')
    reply.header('access-control-allow-headers', request.headers['access-control-request-headers'] ?? '*')
    await reply.code(204).send()
  })

  http.get<{ Params: { '*': string } }>('/uploads/*', (request, reply) => {
    const file = world.uploads.get(request.params['*'])
    if (!file) return reply.code(404).type('text/plain; charset=utf-8').send('没有这个文件')
    // An uploaded page must not run with the app's origin, whatever its type and however it is opened.
    reply.header('x-content-type-options', 'nosniff')
    if (!HARMLESS.test(file.type)) {
      reply.header('content-security-policy', 'sandbox allow-scripts allow-forms allow-popups allow-downloads')
    }
    return sendPart(reply.type(file.type), request.headers.range, Buffer.from(file.content))
  })

  await http.register((scope, _options, done) => {
    const callsBelow = callsOf(scope, world, isLongRunning)
    for (const [word, answer] of answers) answer(callsBelow(word), world)
    done()
  })
  serveWorldPage(http, world)
  createStates(world)

  if (dist) {
    await http.register(serveFiles, {
      root: resolve(dist),
      preCompressed: true,
      setHeaders(reply, file) {
        reply.header('content-security-policy', `frame-ancestors 'self'`)
        // File names change with their content, so phones can cache them forever.
        if (/[\\/]assets[\\/]/.test(file)) reply.header('cache-control', 'public, max-age=31536000, immutable')
      },
    })
    // After a reload, the URL is that of the open page. The app restores it.
    http.setNotFoundHandler((request, reply) =>
      request.method === 'GET' && request.headers.accept?.includes('text/html')
        ? reply.sendFile('index.html')
        : reply.code(404).type('text/plain; charset=utf-8').send('没有这个地址'),
    )
  }

  const clock = setInterval(() => world.everyMinute.forEach((look) => look()), MINUTE)
  http.addHook('onClose', () => Promise.resolve(clearInterval(clock)))

  const url = await http.listen({ port, host })
  return { url, port: Number(new URL(url).port), world, close: () => http.close() }
}
