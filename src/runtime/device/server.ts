import { ability } from './shell'

export interface Question {
  method: string
  url: string
  headers: Record<string, string>
  body: string | undefined
  /** Nobody waits for the answer any longer. */
  signal: AbortSignal
}

/**
 * Asks a server. A browser first wants to hear from a server at another address that it may (CORS); a phone asks by
 * itself, and needs no leave.
 */
export const askServer = ability(
  'askServer',
  // With its cache, a browser may give an old answer, and lets a second request wait for a first one that hangs.
  async ({ url, ...question }: Question): Promise<{ status: number; text: string }> => {
    const answer = await fetch(url, { ...question, cache: 'no-store' })
    return { status: answer.status, text: await answer.text() }
  },
)
