import { comes, wait } from '../chance'
import type { Dealer } from '../dealer'

/** What a dealer does in one go. What it gives back is checked once everything has arrived. */
export type Deed = (dealer: Dealer, partner: Dealer) => Promise<(() => Promise<void>) | void>

/** Words that nobody has used yet. */
export const newWords = () => `记${++made}号`
let made = 0
export const isNew = (text: string) => /记\d+号/.test(text)

export const anyOf = <Row>({ roll }: Dealer, rows: readonly Row[]): Row | undefined =>
  rows[Math.floor(roll() * rows.length)]

/** On the sheet that stands for another app, unless the app itself says that it doesn't come to that. */
export async function answerSheet(dealer: Dealer, answer: string) {
  const isOver = () => dealer.hasFoundDone() || dealer.answers().some((text) => !text.startsWith('?'))
  await comes(async () => {
    await dealer.answerDoubt()
    return isOver() || dealer.sees(answer, 1)
  }, 9000)
  await wait(300)
  // On a loaded machine it may still move, or be covered for a moment.
  if (!isOver() || (await dealer.sees(answer, 1))) await dealer.tap(answer, { ms: 3000 })
}

/** Some thumbs tap twice. */
export const hasty = ({ roll }: Dealer) => ({ isHasty: roll() < 0.3 })
