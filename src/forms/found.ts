import type { Answer } from '@/runtime/answer'

/**
 * For what can't be done again once it holds: whoever hears nothing, or is refused, is told that it is done where the
 * server says that it `holds`.
 */
export async function unlessItHolds<Of>(
  sent: Promise<Answer<Of>>,
  holds: () => Promise<boolean>,
): Promise<Answer<Of | undefined>> {
  const answer = await sent
  return 'failed' in answer && (await holds()) ? { data: undefined } : answer
}
