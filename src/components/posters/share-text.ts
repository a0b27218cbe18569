import { setClipboard } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'

/**
 * Copies the text of a picture or video and tells the user, as WeChat accepts no text with them. `copyAndShare` then
 * shares, `copy` is for buttons. `copyAtOnce` copies at once, and returns a function to show the message after the
 * page's own toast.
 * @example
 * clipboard.copyAndShare(poster.content, () => poster.share())
 */
export function useShareText({ copied = '复制成功', failed = '', wait = 1500 } = {}) {
  const page = usePage()
  /** The pending share. While the user reads the message, another tap can replace it. */
  let next: (() => Promise<unknown>) | undefined
  const showCopied = () => showToast({ title: copied })
  const copy = (text: string) =>
    setClipboard(text).then(showCopied, () => void (failed && showToast({ title: failed })))

  async function copyAndShare(text: string, share: () => Promise<unknown>) {
    const isWaiting = next !== undefined
    next = share
    if (isWaiting) return
    if (text) {
      await copy(text)
      await page.whenVisible(new Promise<void>((read) => page.after(wait, read)))
    }
    await next().catch(() => {})
    next = undefined
  }

  /** iPhones allow copying only during a tap. */
  function copyAtOnce(text: string) {
    const copying =
      text &&
      setClipboard(text)
        .then(() => true)
        .catch(() => false)
    return async () => void ((await copying) && page.after(wait, showCopied))
  }

  return { copy, copyAndShare, copyAtOnce }
}
