import { ref } from 'vue'

const HEARTBEAT = 30_000
/** How a server answers a heartbeat, if it does. */
const ALIVE = '3'
const ANSWERS_WITHIN = 4_000
/** A message comes back from the server as soon as it has it. */
const ECHOES_WITHIN = 2_000
const RETRY_AFTER = 5_000
/** An attempt that neither opens nor fails gives way to the next. */
const OPENS_WITHIN = 10_000
/** What a socket reports when its line broke, instead of being closed by the other side. */
const BROKEN = 1006

export interface ConnectionUser {
  address: () => Promise<string>
  heartbeat: () => string
  heard: (frame: string) => void
  /** Asks the server another way whether it has news that the line never brought. */
  hasMissed: () => Promise<boolean>
  /** The line is gone: what was sent last may be lost. */
  broke: () => void
  /** It stands again. What came in between went past this phone. */
  restored: () => void
  /** It broke, and the one more attempt failed too. Nothing happens until a screen asks again. */
  gaveUp: () => void
}

/** Keeps one line to the chat server. It knows nothing of what travels on it. */
export function useConnection(user: ConnectionUser) {
  const IsOpen = ref(false)
  let SocketTask: WebSocket | undefined
  /** The one timer: of an attempt, of the next question or its answer, or of the wait for the next attempt. */
  let interval: ReturnType<typeof setTimeout> | undefined
  /** The attempt that is under way. */
  let attempt: object | undefined
  /** How many attempts a broken line may still start. */
  let connectNumbers = 1
  /** Nobody has closed the line, and yet it doesn't stand. */
  let isMissed = false
  /** Something was sent that the server should answer. */
  let isWaiting = false
  /** Not every server answers heartbeats. One that has done so is dead once it doesn't. */
  let answersHeartbeats = false

  /** Who waits to hear whether the line lives. */
  const doubts: ((isAlive: boolean) => void)[] = []
  const settle = (isAlive: boolean) => doubts.splice(0).forEach((tell) => tell(isAlive))

  function next(run: () => void, after: number) {
    clearTimeout(interval)
    interval = setTimeout(run, after)
  }

  function drop() {
    clearTimeout(interval)
    const line = SocketTask
    SocketTask = attempt = undefined
    IsOpen.value = isWaiting = false
    line?.close()
    settle(false)
  }

  function closeWs() {
    isMissed = false
    drop()
  }

  /** A screen needs the line: it also renews the right to another attempt. */
  function initWs() {
    if (IsOpen.value || attempt) return
    connectNumbers = 1
    void connect()
  }

  async function connect() {
    drop()
    const mine = (attempt = {})
    next(connectAnew, OPENS_WITHIN)
    try {
      const address = await user.address()
      if (attempt === mine) follow(new WebSocket(address))
    } catch {
      if (attempt === mine) fail()
    }
  }

  function connectAnew() {
    isMissed = true
    void connect()
  }

  function follow(line: WebSocket) {
    SocketTask = line
    const isCurrent = () => SocketTask === line

    line.onopen = () => {
      if (!isCurrent()) return
      attempt = undefined
      IsOpen.value = true
      connectNumbers = 1
      if (isMissed) user.restored()
      isMissed = false
      // It is alive now: whether it answers tells what its silence will mean later.
      ask()
    }
    line.onmessage = ({ data }) => {
      if (!isCurrent() || typeof data !== 'string') return
      answersHeartbeats ||= data.startsWith(ALIVE)
      if (isWaiting) next(ask, HEARTBEAT)
      isWaiting = false
      settle(true)
      user.heard(data)
    }
    line.onclose = ({ code }) => {
      if (isCurrent()) (code === BROKEN ? fail : lose)()
    }
  }

  /** For what no echo will follow. A server that never answers heartbeats is taken at its word. */
  async function isAlive(): Promise<boolean> {
    const told = new Promise<boolean>((tell) => doubts.push(tell))
    if (IsOpen.value) ask()
    return answersHeartbeats && IsOpen.value ? told : IsOpen.value
  }

  function ask() {
    if (!transmit(user.heartbeat())) return renew()
    isWaiting = true
    next(judge, ANSWERS_WITHIN)
  }

  /** The line has said nothing. */
  async function judge() {
    if (answersHeartbeats) return renew()
    next(ask, HEARTBEAT - ANSWERS_WITHIN)
    const line = SocketTask
    if ((await user.hasMissed()) && isWaiting && SocketTask === line) renew()
  }

  function lose() {
    drop()
    isMissed = true
    user.broke()
  }

  function renew() {
    lose()
    void connect()
  }

  function fail() {
    lose()
    if (connectNumbers === 0) return user.gaveUp()
    connectNumbers--
    next(connect, RETRY_AFTER)
  }

  function transmit(frame: string): boolean {
    if (SocketTask?.readyState !== WebSocket.OPEN) return false
    SocketTask.send(frame)
    return true
  }

  /** False when there is no line that could carry it. One that may have died is asked as soon as no echo comes. */
  function send(frame: string, { echoes = false } = {}): boolean {
    const isSent = transmit(frame)
    if (isSent && echoes && !isWaiting) {
      isWaiting = true
      next(ask, ECHOES_WITHIN)
    }
    return isSent
  }

  return { IsOpen, isPresent: () => SocketTask !== undefined, initWs, closeWs, isAlive, send }
}
