import { dataOf, type Answer } from '@/runtime/answer'

/** Without its QR code, a poster would be useless. */
export const NO_CODE = { failed: '二维码生成失败' }

/**
 * Loads the QR code for a page's posters at once, and again after a failure. The returned function gives its URL. If
 * that is empty, the poster's layout returns `NO_CODE`.
 * @example
 * const code = posterQr(posterCode)
 * const picture = await code()
 */
export function posterQr(ask: () => Promise<Answer<string>>): () => Promise<string> {
  let request = ask()
  return async () => {
    if (!dataOf(await request)) request = ask()
    return dataOf(await request) ?? ''
  }
}
