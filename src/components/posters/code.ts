import { dataOf, type Answer } from '@/runtime/answer'

/**
 * The QR code that a page puts on its posters: `const code = posterQr(posterCode)`, then `await code()` in the layout.
 * It is asked for when the page opens, and once more by whoever needs it where it did not come.
 */
export function posterQr(ask: () => Promise<Answer<string>>): () => Promise<string> {
  let coming = ask()
  return async () => {
    if (!dataOf(await coming)) coming = ask()
    return dataOf(await coming) ?? ''
  }
}
