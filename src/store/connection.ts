import { ref } from 'vue'

const HEARTBEAT = 30_000
/** Start of the reply to a heartbeat. Some servers never send one. */
const ALIVE = '3'
const ANSWERS_WITHIN = 4_000
/** The server echoes each message on receipt. */
const ECHOES_WITHIN = 2_000
const RETRY_AFTER = 5_000
/** Timeout of a connection attempt. */
const OPENS_WITHIN = 10_000
/** WebSocket close code of a lost connection. */
const BROKEN = 1006

export interface ConnectionUser {
  address: () => Promise<string>
  heartbeat: () => string
  heard: (frame: string) => void
  /** Checks over HTTP whether the connection has missed messages. */
  hasMissed: () => Promise<boolean>
  /** Connection lost: the last messages may not have arrived. */
  broke: () => void
  /** Connected again. Messages sent in between have to be loaded. */
  restored: () => void
  /** The retry failed as well. The next attempt is up to `initWs`. */
  gaveUp: () => void
}

/**
 * Keeps one WebSocket to the chat server, whatever is sent on it. Heartbeats and missing echoes reveal dead
 * connections, which are replaced. After a failure it retries once, then waits for the next `initWs`.
 */
export function useConnection(user: ConnectionUser) {
  const IsOpen = ref(false)
  let SocketTask: WebSocket | undefined
  /** The only timer: for the timeout of an attempt or reply, or the delay before the next heartbeat or attempt. */
  let interval: ReturnType<typeof setTimeout> | undefined
  /** Identifies the current attempt. */
  let attempt: object | undefined
  /** Retries left. */
  let connectNumbers = 1
  /** Disconnected, but not by `closeWs`. */
  let isMissed = false
  /** Waiting for a reply from the server. */
  let isWaiting = false
  /** The server has answered a heartbeat before, so a missing reply means that the connection is dead. */
  let answersHeartbeats = false

  /** Pending calls of `isAlive`. */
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

  /** Called by pages that need the connection. Allows another retry. */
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
      // Find out whether this server answers heartbeats while the connection is surely alive.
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

  /**
   * Checks the connection with a heartbeat. If the server doesn't answer those, an open connection counts as alive.
   */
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

  /** The reply has timed out. */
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

  /** Returns false if there is no open connection. With `echoes`, a missing echo triggers a heartbeat. */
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
