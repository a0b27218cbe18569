import { dataOf, type Answer } from '@/runtime/answer'

/** Without its code a poster would lead nobody anywhere. */
export const NO_CODE = { failed: '二维码生成失败' }

/**
 * The QR code that a page puts on its posters: `const code = posterQr(posterCode)`, then `await code()` in the layout,
 * which gives `NO_CODE` where that is empty. It is asked for when the page opens, and once more by whoever needs it
 * where it did not come.
 */
export function posterQr(ask: () => Promise<Answer<string>>): () => Promise<string> {
  let coming = ask()
  return async () => {
    if (!dataOf(await coming)) coming = ask()
    return dataOf(await coming) ?? ''
  }
}
