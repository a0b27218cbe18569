import { setClipboard } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'

/**
 * WeChat takes no words with a picture or a film. They are copied, and the user reads that they are:
 * `words.before(poster.content, () => poster.share())` shares then, `words.copy(poster.content)` is for a button. Where
 * something else comes first, `const tell = words.ahead(poster.content)` copies in the tap, and `tell()` follows a toast
 * of the page's own. A page can say it in words of its own, also where it failed.
 */
export function useWords({ copied = '复制成功', failed = '', wait = 1500 } = {}) {
  const page = usePage()
  /** While the user reads that they are copied, the last tap says where the picture goes. */
  let next: (() => Promise<unknown>) | undefined
  const told = () => showToast({ title: copied })
  const copy = (words: string) => setClipboard(words).then(told, () => void (failed && showToast({ title: failed })))

  async function before(words: string, share: () => Promise<unknown>) {
    const isWaiting = next !== undefined
    next = share
    if (isWaiting) return
    if (words) {
      await copy(words)
      await page.here(new Promise<void>((read) => page.after(wait, read)))
    }
    await next().catch(() => {})
    next = undefined
  }

  /** iPhones refuse to copy once the tap is over. */
  function ahead(words: string) {
    const copying =
      words &&
      setClipboard(words)
        .then(() => true)
        .catch(() => false)
    return async () => void ((await copying) && page.after(wait, told))
  }

  return { copy, before, ahead }
}
