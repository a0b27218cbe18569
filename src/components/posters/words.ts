import { setClipboard } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'

/**
 * Copies the text of a picture or video and tells the user, as WeChat accepts no text with them. `before` then
 * shares, `copy` is for buttons. `ahead` copies at once, and returns a function to show the message after the page's
 * own toast.
 * @example
 * words.before(poster.content, () => poster.share())
 */
export function useWords({ copied = '复制成功', failed = '', wait = 1500 } = {}) {
  const page = usePage()
  /** The pending share. While the user reads the message, another tap can replace it. */
  let next: (() => Promise<unknown>) | undefined
  const told = () => showToast({ title: copied })
  const copy = (words: string) => setClipboard(words).then(told, () => void (failed && showToast({ title: failed })))

  async function before(words: string, share: () => Promise<unknown>) {
    const isWaiting = next !== undefined
    next = share
    if (isWaiting) return
    if (words) {
      await copy(words)
      await page.whenVisible(new Promise<void>((read) => page.after(wait, read)))
    }
    await next().catch(() => {})
    next = undefined
  }

  /** iPhones allow copying only during a tap. */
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
