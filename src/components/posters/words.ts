import { setClipboard } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'

const LONG_ENOUGH_TO_READ = 1500

/**
 * WeChat takes no words with a picture or a film. They are copied, and the user reads that they are:
 * `words.before(poster.content, () => poster.share())` shares then, `words.after(poster.content)` follows a toast of the
 * page's own.
 */
export function useWords() {
  const page = usePage()
  let isBusy = false
  const told = () => showToast({ title: '复制成功' })

  async function before(words: string, share: () => Promise<unknown>) {
    if (isBusy) return
    isBusy = true
    if (words) {
      await setClipboard(words).then(told, () => {})
      await page.here(new Promise<void>((read) => page.after(LONG_ENOUGH_TO_READ, read)))
    }
    await share().catch(() => {})
    isBusy = false
  }

  function after(words: string) {
    if (!words) return
    setClipboard(words).then(
      () => page.after(LONG_ENOUGH_TO_READ, told),
      () => {},
    )
  }

  return { before, after }
}
