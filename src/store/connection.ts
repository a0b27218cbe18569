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

export interface ConnectionOptions {
  address: () => Promise<string>
  heartbeat: () => string
  onFrame: (frame: string) => void
  /** Checks over HTTP whether the connection has missed messages. */
  hasMissed: () => Promise<boolean>
  /** Connection lost: the last messages may not have arrived. */
  onLost: () => void
  /** Connected again. Messages sent in between have to be loaded. */
  onRestored: () => void
  /** The retry failed as well. The next attempt is up to `initWs`. */
  onGiveUp: () => void
}

/**
 * Keeps one WebSocket to the chat server, whatever is sent on it. Heartbeats and missing echoes reveal dead
 * connections, which are replaced. After a failure it retries once, then waits for the next `initWs`.
 */
export function useConnection(options: ConnectionOptions) {
  const IsOpen = ref(false)
  let SocketTask: WebSocket | undefined
  /** The only timer: for the timeout of an attempt or reply, or the delay before the next heartbeat or attempt. */
  let interval: ReturnType<typeof setTimeout> | undefined
  /** Identifies the current attempt. */
  let attempt: object | undefined
  /** Retries left. */
  let connectNumbers = 1
  /** Disconnected, but not by `closeWs`. */
  let wasLost = false
  /** Waiting for a reply from the server. */
  let awaitsReply = false
  /** The server has answered a heartbeat before, so a missing reply means that the connection is dead. */
  let answersHeartbeats = false

  /** Pending calls of `isAlive`. */
  const aliveChecks: ((isAlive: boolean) => void)[] = []
  const settle = (isAlive: boolean) => aliveChecks.splice(0).forEach((resolve) => resolve(isAlive))

  function schedule(run: () => void, after: number) {
    clearTimeout(interval)
    interval = setTimeout(run, after)
  }

  function reset() {
    clearTimeout(interval)
    const socket = SocketTask
    SocketTask = attempt = undefined
    IsOpen.value = awaitsReply = false
    socket?.close()
    settle(false)
  }

  function closeWs() {
    wasLost = false
    reset()
  }

  /** Called by pages that need the connection. Allows another retry. */
  function initWs() {
    if (IsOpen.value || attempt) return
    connectNumbers = 1
    void connect()
  }

  async function connect() {
    reset()
    const mine = (attempt = {})
    schedule(connectAnew, OPENS_WITHIN)
    try {
      const address = await options.address()
      if (attempt === mine) listen(new WebSocket(address))
    } catch {
      if (attempt === mine) retry()
    }
  }

  function connectAnew() {
    wasLost = true
    void connect()
  }

  function listen(socket: WebSocket) {
    SocketTask = socket
    const isCurrent = () => SocketTask === socket

    socket.onopen = () => {
      if (!isCurrent()) return
      attempt = undefined
      IsOpen.value = true
      connectNumbers = 1
      if (wasLost) options.onRestored()
      wasLost = false
      // Find out whether this server answers heartbeats while the connection is surely alive.
      ping()
    }
    socket.onmessage = ({ data }) => {
      if (!isCurrent() || typeof data !== 'string') return
      answersHeartbeats ||= data.startsWith(ALIVE)
      if (awaitsReply) schedule(ping, HEARTBEAT)
      awaitsReply = false
      settle(true)
      options.onFrame(data)
    }
    socket.onclose = ({ code }) => {
      if (isCurrent()) (code === BROKEN ? retry : disconnect)()
    }
  }

  /** Checks the connection with a heartbeat. If the server doesn't answer those, an open connection counts as alive. */
  async function isAlive(): Promise<boolean> {
    const reply = new Promise<boolean>((resolve) => aliveChecks.push(resolve))
    if (IsOpen.value) ping()
    return answersHeartbeats && IsOpen.value ? reply : IsOpen.value
  }

  function ping() {
    if (!transmit(options.heartbeat())) return reconnect()
    awaitsReply = true
    schedule(handleTimeout, ANSWERS_WITHIN)
  }

  async function handleTimeout() {
    if (answersHeartbeats) return reconnect()
    schedule(ping, HEARTBEAT - ANSWERS_WITHIN)
    const socket = SocketTask
    if ((await options.hasMissed()) && awaitsReply && SocketTask === socket) reconnect()
  }

  function disconnect() {
    reset()
    wasLost = true
    options.onLost()
  }

  function reconnect() {
    disconnect()
    void connect()
  }

  function retry() {
    disconnect()
    if (connectNumbers === 0) return options.onGiveUp()
    connectNumbers--
    schedule(connect, RETRY_AFTER)
  }

  function transmit(frame: string): boolean {
    if (SocketTask?.readyState !== WebSocket.OPEN) return false
    SocketTask.send(frame)
    return true
  }

  /** Returns false if there is no open connection. With `echoes`, a missing echo triggers a heartbeat. */
  function send(frame: string, { echoes = false } = {}): boolean {
    const isSent = transmit(frame)
    if (isSent && echoes && !awaitsReply) {
      awaitsReply = true
      schedule(ping, ECHOES_WITHIN)
    }
    return isSent
  }

  return { IsOpen, isPresent: () => SocketTask !== undefined, initWs, closeWs, isAlive, send }
}
