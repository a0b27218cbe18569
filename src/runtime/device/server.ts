import { ability } from './shell'

export interface ServerRequest {
  method: string
  url: string
  headers: Record<string, string>
  body: string | undefined
  signal: AbortSignal
}

/** Sends a request. Browsers first ask a server at another address for permission (CORS). A native shell doesn't. */
export const askServer = ability(
  'askServer',
  // The browser's cache could return an old response, or make a request wait for an earlier one that hangs.
  async ({ url, ...request }: ServerRequest): Promise<{ status: number; text: string }> => {
    const answer = await fetch(url, { ...request, cache: 'no-store' })
    return { status: answer.status, text: await answer.text() }
  },
)
