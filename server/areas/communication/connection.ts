import websocket from '@fastify/websocket'
import type { Area } from '../../calls'
import { Fields } from '../../fields'
import { deliver } from '../batchsend'
import { STAFF, type Connection, type Cut } from './chats'
import { chatsOf } from './conversations'

const NOT_ALLOWED = 1008

/** The chat connection. Frames are text: a number, then an event and its payload as JSON. */
export const calls: Area = ({ http }, world) => {
  void http.register(websocket).after(() => {
    http.get('/wss', { websocket: true }, (socket, request) => {
      const query = new Fields(request.query)
      const token = query.text('token')
      const account = world.signedIn(token)
      if (!account || query.text('uid') !== `${account.id}`) return socket.close(NOT_ALLOWED)

      const chats = chatsOf(world)
      const ends: Record<Cut, () => void> = {
        close: () => socket.close(),
        drop: () => socket.terminate(),
        // Drops all messages in both directions, without closing the connection.
        silent: () => socket.removeAllListeners('message'),
      }
      const connection: Connection = {
        account: account.id,
        token,
        imei: query.text('imei'),
        send(event, payload) {
          const files = `${request.protocol}://${request.host}/uploads/`
          socket.send(`42${JSON.stringify([event, payload]).replace(/(?<=")\/uploads\//g, files)}`)
        },
        cut(how) {
          chats.connections.delete(connection)
          ends[how]()
        },
      }
      chats.connections.add(connection)
      socket.on('close', () => chats.connections.delete(connection))

      const self = { id: account.id, type: STAFF }
      socket.on('message', (data) => {
        const [event, sent] = read(String(data))
        if (world.signedIn(sent.text('token')) !== account) return
        const partner = { id: sent.number('receiver_id'), type: sent.number('receiver_type') }
        if (event === 'ping') socket.send('3')
        if (event === 'subAccountRead') chats.read(self, partner)
        if (event === 'groupSend') deliver(world, self, sent.number('groupId'))
        if (event === 'subAccountSend') {
          const [msg_type, content, ext] = ['msg_type', 'message', 'ext'].map((key) => sent.text(key))
          if (msg_type && content) chats.write(self, partner, { msg_type, content, ext })
        }
      })
    })
  })
}

function read(frame: string): [event: string, payload: Fields] {
  try {
    const [event, payload]: unknown[] = JSON.parse(frame.replace(/^4/, ''))
    return [String(event), new Fields(payload)]
  } catch {
    return ['', new Fields(undefined)]
  }
}
