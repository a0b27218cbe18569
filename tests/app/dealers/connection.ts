import type { BrowserContext, WebSocketRoute } from '@playwright/test'
import { seededRandom, wait } from './random'

/** The connection between a phone and its server. */
export interface Connection {
  /** A quarter of the requests get no response, half of them although they were processed. The others are slow. */
  isBad: boolean
  /** Whether messages of the chat server arrive. */
  receivesChat: boolean
}

const NEVER_ARRIVES = 0.12
const ANSWER_LOST = 0.26

/** Simulates the connection of a phone. Its failures depend on the path and the number of calls, not on the time. */
export async function connect(
  context: BrowserContext,
  seed: string,
  note: (what: string) => void,
): Promise<Connection> {
  const connection: Connection = { isBad: false, receivesChat: true }
  const counts = new Map<string, number>()

  await context.route('**/apishop/**', async (route) => {
    const path = new URL(route.request().url()).pathname
    const count = (counts.get(path) ?? 0) + 1
    counts.set(path, count)
    const random = seededRandom(`${seed} ${path} ${count}`)
    const goOn = () => route.continue().catch(() => {})
    const lose = () => route.abort('connectionreset').catch(() => {})
    if (!connection.isBad) return goOn()
    // Reads fail half as often: otherwise, nothing would ever get done.
    const fate = random() * (route.request().method() === 'GET' ? 2 : 1)
    await wait(200 + random() ** 2 * 3800)
    if (!connection.isBad || fate >= ANSWER_LOST) return goOn()
    if (fate < NEVER_ARRIVES) {
      note(`~ ${path} never arrives`)
      return lose()
    }
    note(`~ ${path} is done, its answer lost`)
    await route.fetch().catch(() => {})
    return lose()
  })

  const random = seededRandom(`${seed} chat`)
  /** Delays frames without changing their order. */
  function late(give: (frame: string | Buffer) => void) {
    let last = Promise.resolve()
    return (frame: string | Buffer) => {
      const due = Date.now() + (connection.isBad ? random() ** 2 * 2500 : 0)
      last = last.then(() => wait(due - Date.now())).then(() => give(frame))
    }
  }
  await context.routeWebSocket(/\/wss/, (phone: WebSocketRoute) => {
    const server = phone.connectToServer()
    phone.onMessage(late((frame) => server.send(frame)))
    const hear = late((frame) => phone.send(frame))
    server.onMessage((frame) => connection.receivesChat && hear(frame))
  })
  return connection
}
