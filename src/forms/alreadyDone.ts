import type { Answer } from '@/runtime/answer'

/**
 * For what can be done only once, such as claiming a customer. Where no answer came, or a refusal, an earlier try may have
 * done it: `isDone` asks the server, and a yes counts as a success.
 */
export async function orAlreadyDone<Of>(
  sent: Promise<Answer<Of>>,
  isDone: () => Promise<boolean>,
): Promise<Answer<Of | undefined>> {
  const answer = await sent
  return 'failed' in answer && (await isDone()) ? { data: undefined } : answer
}
