import type { BrowserContext, WebSocketRoute } from '@playwright/test'
import { chance, wait } from './chance'

/** The connection between a phone and its server. */
export interface Line {
  /** A quarter of the requests get no response, half of them although they were processed. The others are slow. */
  isBad: boolean
  /** Whether messages of the chat server arrive. */
  hears: boolean
}

const NEVER_ARRIVES = 0.12
const ANSWER_LOST = 0.26

/** Simulates the connection of a phone. Its faults depend on the path and the number of calls, not on the time. */
export async function connect(context: BrowserContext, seed: string, note: (what: string) => void): Promise<Line> {
  const line: Line = { isBad: false, hears: true }
  const counts = new Map<string, number>()

  await context.route('**/apishop/**', async (route) => {
    const path = new URL(route.request().url()).pathname
    const count = (counts.get(path) ?? 0) + 1
    counts.set(path, count)
    const roll = chance(`${seed} ${path} ${count}`)
    const goOn = () => route.continue().catch(() => {})
    const lose = () => route.abort('connectionreset').catch(() => {})
    if (!line.isBad) return goOn()
    // Reads fail half as often: otherwise, nothing would ever get done.
    const fate = roll() * (route.request().method() === 'GET' ? 2 : 1)
    await wait(200 + roll() ** 2 * 3800)
    if (!line.isBad || fate >= ANSWER_LOST) return goOn()
    if (fate < NEVER_ARRIVES) {
      note(`~ ${path} never arrives`)
      return lose()
    }
    note(`~ ${path} is done, its answer lost`)
    await route.fetch().catch(() => {})
    return lose()
  })

  const roll = chance(`${seed} chat`)
  /** Delays frames without changing their order. */
  function late(give: (frame: string | Buffer) => void) {
    let last = Promise.resolve()
    return (frame: string | Buffer) => {
      const due = Date.now() + (line.isBad ? roll() ** 2 * 2500 : 0)
      last = last.then(() => wait(due - Date.now())).then(() => give(frame))
    }
  }
  await context.routeWebSocket(/\/wss/, (phone: WebSocketRoute) => {
    const server = phone.connectToServer()
    phone.onMessage(late((frame) => server.send(frame)))
    const hear = late((frame) => phone.send(frame))
    server.onMessage((frame) => line.hears && hear(frame))
  })
  return line
}
