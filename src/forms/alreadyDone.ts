import type { Answer } from '@/runtime/answer'
import { TIMED_OUT } from '@/utils/http'

/**
 * For actions that can succeed only once, such as claiming a customer. After a failure `isDone` asks the server whether
 * an earlier attempt went through; if so, it counts as a success.
 */
export async function orAlreadyDone<Of>(
  sent: Promise<Answer<Of>>,
  isDone: () => Promise<boolean>,
): Promise<Answer<Of | undefined>> {
  const answer = await sent
  // After a timeout, the lookup would probably time out, too. The next attempt finds out.
  if ('data' in answer || answer.failed === TIMED_OUT) return answer
  return (await isDone()) ? { data: undefined } : answer
}
