import { ref } from 'vue'

const HEARTBEAT = 30_000
const RETRY_AFTER = 5_000
/** An attempt that neither opens nor fails gives way to the next. */
const OPENS_WITHIN = 10_000
/** What a socket reports when its line broke, instead of being closed by the other side. */
const BROKEN = 1006

export interface ConnectionUser {
  address: () => Promise<string>
  heartbeat: () => string
  heard: (frame: string) => void
  /** The line broke: what was sent last may be lost. One more attempt follows. */
  broke: () => void
  /** That attempt worked. What came in between went past this phone. */
  restored: () => void
  /** It failed too. Nothing happens until a screen asks again. */
  gaveUp: () => void
}

/** Keeps one line to the chat server. It knows nothing of what travels on it. */
export function useConnection(user: ConnectionUser) {
  const IsOpen = ref(false)
  let SocketTask: WebSocket | undefined
  /** The one timer: of an attempt, of the heartbeat or of the wait for the next attempt. */
  let interval: ReturnType<typeof setTimeout> | undefined
  /** The attempt that is under way. */
  let attempt: object | undefined
  /** How many attempts a broken line may still start. */
  let connectNumbers = 1
  /** Heartbeats since the server was last heard. */
  let unanswered = 0
  /**
   * How many of them mean that the line is dead. Not every server answers heartbeats: one that does is missed at once,
   * and each time that silence proved nothing the next test waits longer.
   */
  let patience = 2

  function next(run: () => void, after: number) {
    clearTimeout(interval)
    interval = setTimeout(run, after)
  }

  function closeWs() {
    clearTimeout(interval)
    const line = SocketTask
    SocketTask = attempt = undefined
    IsOpen.value = false
    line?.close()
  }

  /** A screen needs the line: it also renews the right to another attempt. */
  function initWs() {
    if (IsOpen.value || attempt) return
    connectNumbers = 1
    void connect()
  }

  async function connect() {
    closeWs()
    const mine = (attempt = {})
    next(connect, OPENS_WITHIN)
    try {
      const address = await user.address()
      if (attempt === mine) follow(new WebSocket(address))
    } catch {
      if (attempt === mine) fail()
    }
  }

  function follow(line: WebSocket) {
    SocketTask = line
    const isCurrent = () => SocketTask === line

    line.onopen = () => {
      if (!isCurrent()) return
      attempt = undefined
      IsOpen.value = true
      if (connectNumbers === 0) user.restored()
      connectNumbers = 1
      unanswered = 0
      next(beat, HEARTBEAT)
    }
    line.onmessage = ({ data }) => {
      if (!isCurrent() || typeof data !== 'string') return
      // A frame without content is how a server answers a heartbeat.
      if (unanswered > 0 && !data.includes('[')) patience = 1
      unanswered = 0
      user.heard(data)
    }
    line.onclose = ({ code }) => {
      if (isCurrent()) (code === BROKEN ? fail : closeWs)()
    }
  }

  function beat() {
    if (unanswered >= patience) {
      patience *= 2
      return fail()
    }
    if (!send(user.heartbeat())) return fail()
    unanswered++
    next(beat, HEARTBEAT)
  }

  function fail() {
    closeWs()
    user.broke()
    if (connectNumbers === 0) return user.gaveUp()
    connectNumbers--
    next(connect, RETRY_AFTER)
  }

  /** False when there is no line that could carry it. */
  function send(frame: string): boolean {
    if (SocketTask?.readyState !== WebSocket.OPEN) return false
    SocketTask.send(frame)
    return true
  }

  return { IsOpen, isPresent: () => SocketTask !== undefined, initWs, closeWs, send }
}
