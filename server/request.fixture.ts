import type { Envelope } from './calls'
import type { Account } from './records'
import type { RunningServer } from './index'

export interface Reply<Data> extends Envelope {
  data: Data
}

/**
 * Sends a request to the back end as the phone of `who` would.
 *
 * @example
 * await request(server, phoneOf.boss, 'material?page=1')
 */
export async function request<Data>(
  { url, world }: RunningServer,
  who: Account | string | undefined,
  path: string,
  body?: object,
  method = body ? 'POST' : 'GET',
): Promise<Reply<Data>> {
  const account = typeof who === 'string' ? world.requireAccount(who) : who
  const token = account ? world.signIn(account) : ''
  const address = `${url}/apishop/${path}${path.includes('?') ? '&' : '?'}my_token=${token}`
  const answer = await fetch(address, { method, body: body && JSON.stringify(body) })
  return (await answer.json()) as Reply<Data>
}
