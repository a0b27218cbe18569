import { setClipboard } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'

/**
 * WeChat takes no words with a picture or a film. They are copied, and the user reads that they are:
 * `words.before(poster.content, () => poster.share())` shares then, `words.after(poster.content)` follows a toast of the
 * page's own, `words.copy(poster.content)` is for a button. A page can say it in words of its own, also where it failed.
 */
export function useWords({ copied = '复制成功', failed = '', wait = 1500 } = {}) {
  const page = usePage()
  let isBusy = false
  const told = () => showToast({ title: copied })
  const copy = (words: string) => setClipboard(words).then(told, () => void (failed && showToast({ title: failed })))

  async function before(words: string, share: () => Promise<unknown>) {
    if (isBusy) return
    isBusy = true
    if (words) {
      await copy(words)
      await page.here(new Promise<void>((read) => page.after(wait, read)))
    }
    await share().catch(() => {})
    isBusy = false
  }

  function after(words: string) {
    if (!words) return
    setClipboard(words).then(
      () => page.after(wait, told),
      () => {},
    )
  }

  return { copy, before, after }
}
