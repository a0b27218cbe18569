import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useConnection } from './connection'

const sockets: FakeSocket[] = []

class FakeSocket {
  static readonly OPEN = 1
  readyState = 0
  sent: string[] = []
  /** Whether the server answers heartbeats. */
  answers = false
  onopen = () => {}
  onmessage = (_event: { data: string }) => {}
  onclose = (_event: { code: number }) => {}

  constructor() {
    sockets.push(this)
  }

  open() {
    this.readyState = FakeSocket.OPEN
    this.onopen()
  }
  /** 1006: connection lost. */
  end(code: number) {
    this.readyState = 3
    this.onclose({ code })
  }
  close = () => this.end(1000)
  send(frame: string) {
    this.sent.push(frame)
    if (this.answers) queueMicrotask(() => this.onmessage({ data: '3' }))
  }
}

const events: string[] = []
const socket = () => sockets.at(-1) ?? new FakeSocket()
const after = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
/** Seconds until the next connection attempt. */
async function untilNext() {
  const [count, begun] = [sockets.length, Date.now()]
  while (sockets.length === count) await after(0.5)
  return (Date.now() - begun) / 1000
}
const hasMissed = vi.fn(async () => false)

const start = () =>
  useConnection({
    address: async () => 'ws://localhost/wss',
    heartbeat: () => 'ping',
    onFrame: (frame) => events.push(frame),
    hasMissed,
    onLost: () => events.push('broke'),
    onRestored: () => events.push('restored'),
    onGiveUp: () => events.push('gave up'),
  })

async function opened({ answers = false } = {}) {
  const connection = start()
  connection.initWs()
  await after(0)
  socket().answers = answers
  socket().open()
  expect(connection.IsOpen.value).toBe(true)
  await after(0)
  events.length = 0
  return connection
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeSocket)
  hasMissed.mockResolvedValue(false)
  sockets.length = events.length = 0
})
afterEach(() => vi.useRealTimers())

test('after the server has closed the connection, only a page reopens it', async () => {
  const { IsOpen, initWs, send } = await opened()
  initWs()
  await after(61)
  expect(socket().sent).toEqual(['ping', 'ping', 'ping'])
  socket().end(1000)
  expect([IsOpen.value, send('hello'), vi.getTimerCount()]).toEqual([false, false, 0])
  initWs()
  await after(0)
  socket().open()
  expect([sockets.length, events]).toEqual([2, ['broke', 'restored']])
})

test('retries a lost connection once, then waits for a page', async () => {
  const { IsOpen, initWs } = await opened()
  for (const works of [true, false]) {
    socket().end(1006)
    await after(4.9)
    expect(IsOpen.value).toBe(false)
    await after(0.2)
    if (works) socket().open()
    else socket().end(1006)
  }
  expect([sockets.length, vi.getTimerCount()]).toEqual([3, 0])
  expect(events).toEqual(['broke', 'restored', 'broke', 'broke', 'gave up'])

  initWs()
  await after(0)
  socket().end(1006)
  await after(5)
  expect(sockets).toHaveLength(5)
})

test("a hanging attempt is replaced after 10 s and can't open any more", async () => {
  const { IsOpen, initWs, closeWs } = start()
  initWs()
  closeWs()
  await after(0)
  expect(sockets).toHaveLength(0)
  initWs()
  initWs()
  await after(9)
  initWs()
  expect(sockets).toHaveLength(1)
  await after(1)
  expect(sockets).toHaveLength(2)
  sockets[0]?.open()
  expect(IsOpen.value).toBe(false)
  closeWs()
  await after(60)
  expect([sockets.length, vi.getTimerCount()]).toEqual([2, 0])
})

test.each([0, 29, 95])('replaces a connection that dies silently after %d s within 35 s', async (seconds) => {
  await opened({ answers: true })
  await after(seconds)
  expect(sockets).toHaveLength(1)
  socket().answers = false
  expect(await untilNext()).toBeLessThan(35)
  socket().open()
  expect(events.at(-1)).toBe('restored')
})

test('keeps a connection without heartbeat replies unless it has missed messages', async () => {
  const { IsOpen } = await opened()
  socket().onmessage({ data: '40' })
  await after(600)
  expect([sockets.length, IsOpen.value]).toEqual([1, true])
  hasMissed.mockResolvedValue(true)
  expect(await untilNext()).toBeLessThan(35)
})

test('a missing echo reveals a dead connection within 6 s', async () => {
  const { send } = await opened({ answers: true })
  await after(10)
  socket().answers = false
  expect(send('hello', { echoes: true })).toBe(true)
  await after(6)
  expect([sockets.length, events.at(-1)]).toEqual([2, 'broke'])
})
