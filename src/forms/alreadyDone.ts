import type { Answer } from '@/runtime/answer'

/**
 * For actions that can succeed only once, such as claiming a customer. After a failure `isDone` asks the server whether
 * an earlier attempt went through; if so, it counts as a success.
 */
export async function orAlreadyDone<Of>(
  sent: Promise<Answer<Of>>,
  isDone: () => Promise<boolean>,
): Promise<Answer<Of | undefined>> {
  const answer = await sent
  return 'failed' in answer && (await isDone()) ? { data: undefined } : answer
}
