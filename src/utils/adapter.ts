import { storage } from '@/runtime/device'
import type { CallError, Envelope } from './envelope'
import { appParams, send, type Call } from './http'

interface AdapterOptions extends Call {
  noNeedToken?: boolean
}

/**
 * Sends requests of tab pages and overlay windows. It shows no messages, and leaves all errors to the caller, even
 * the end of a session. The result always has a code, or lists would wait forever.
 */
export async function adapter<Data = unknown>({
  noNeedToken,
  params,
  ...call
}: AdapterOptions): Promise<{ data: Envelope<Data> | (CallError & { code: -1 }) }> {
  const token: Record<string, string> = noNeedToken ? {} : { my_token: storage.text('Jtoken') }
  const outcome = await send<Envelope<Data>>({ ...call, params: { ...token, ...appParams(), ...params } })
  return {
    data:
      'failed' in outcome
        ? { code: -1, message: outcome.failed, unconfirmed: outcome.unconfirmed && 'safeToRepeat' }
        : outcome.body,
  }
}
