import { storage } from '@/runtime/device'
import type { CallError, Envelope } from './envelope'
import { appParams, send, type Call } from './http'

interface AdapterOptions extends Call {
  noNeedToken?: boolean
}

/**
 * How tab pages and overlay windows ask the back end: every answer comes to the caller, also one that ends a session,
 * and nothing is shown. It always answers with a code, so that no list waits for ever.
 */
export async function adapter<Data = unknown>({
  noNeedToken,
  params,
  ...call
}: AdapterOptions): Promise<{ data: Envelope<Data> | (CallError & { code: -1 }) }> {
  const token: Record<string, string> = noNeedToken ? {} : { my_token: storage.text('Jtoken') }
  const outcome = await send<Envelope<Data>>({ ...call, params: { ...token, ...appParams(), ...params } })
  return {
    data: 'failed' in outcome ? { code: -1, message: outcome.failed, lost: outcome.lost && 'harmless' } : outcome.body,
  }
}
