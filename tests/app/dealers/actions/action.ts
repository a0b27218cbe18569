import type { Dealer } from '../dealer'
import { poll, wait } from '../random'

/** An action of a dealer. The check that it returns runs once no call is pending. */
export type Action = (dealer: Dealer, partner: Dealer) => Promise<(() => Promise<void>) | void>

export const newText = () => `记${++made}号`
let made = 0
export const isNew = (text: string) => /记\d+号/.test(text)

export const randomOf = <Row>({ random }: Dealer, rows: readonly Row[]): Row | undefined =>
  rows[Math.floor(random() * rows.length)]

/** Answers the sheet that simulates another app, unless a message shows that it won't open. */
export async function answerSheet(dealer: Dealer, answer: string) {
  const isOver = () => dealer.wasAlreadyDone() || dealer.newMessages().some((text) => !text.startsWith('?'))
  await poll(async () => {
    await dealer.answerRepeatQuestion()
    return isOver() || dealer.sees(answer, 1)
  }, 9000)
  await wait(300)
  // On a loaded machine, the sheet may still be moving or covered.
  if (!isOver() || (await dealer.sees(answer, 1))) await dealer.tap(answer, { ms: 3000 })
}

/** Some users tap twice. */
export const maybeDoubleTap = ({ random }: Dealer) => ({ isDoubleTap: random() < 0.3 })
