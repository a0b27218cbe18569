import { isRefusal, explainRefusal, saveImageToAlbum, type Share } from '@/runtime/device'
import { forgetFile } from '@/runtime/device/local-files'
import { usePage } from '@/runtime/pages'
import { hideLoading, previewImage, showLoading, showToast } from '@/runtime/ui'
import { sendShare } from '@/utils/share'
import { drawPicture, type Drawn, type Thing } from './drawn-picture'

/** What stands on a poster, or why there can be none, such as a code that did not come. */
type Layout = Thing[] | { failed: string }

const NOT_SAVED = '保存失败，请稍后重试'

/**
 * A picture that a page draws for others, as its layout says at the moment of the tap. It is drawn once for each layout:
 * a tap waits for a drawing that is on its way, and one that comes late never stands for another poster.
 * `const poster = usePoster(750, 1334, async () => [{ picture: shown.value.image, … }, { picture: await code, … }])`,
 * then `poster.save()`, `poster.share('WXSceneTimeline')`. Both tell the user how it went, and the page whether it did.
 */
export function usePoster(width: number, height: number, layout: () => Layout | Promise<Layout>) {
  const page = usePage()
  let held: { of: string; drawn: Promise<Drawn> } | undefined
  let isWaiting = false

  /** A share or save may still be reading it. */
  const forget = () => {
    void held?.drawn.then((drawn) => 'data' in drawn && setTimeout(forgetFile, 60_000, drawn.data))
    held = undefined
  }
  page.onUnload(forget)

  /** The file, held or drawn; who opens a sheet with 分享 and 保存 asks for it ahead. */
  async function file(): Promise<Drawn> {
    const things = await layout()
    if ('failed' in things) return things
    const of = JSON.stringify(things)
    if (held?.of === of) return held.drawn
    forget()
    const drawing = { of, drawn: drawPicture(width, height, things) }
    held = drawing
    const drawn = await drawing.drawn
    // What failed is tried again by the next tap.
    if ('failed' in drawn && held === drawing) held = undefined
    return drawn
  }

  /** Does one thing at a time with the file, and nothing once the user is elsewhere. Back ends the wait for it. */
  async function withFile(words: string, fault: string, use: (path: string) => Promise<unknown>): Promise<boolean> {
    if (isWaiting) {
      showLoading({ title: '海报生成中,请稍等' })
      return false
    }
    isWaiting = true
    showLoading({ title: words })
    let endWait = () => {}
    const givenUp = new Promise<void>((giveUp) => (endWait = page.layer(giveUp)))
    try {
      const drawn = await Promise.race([file(), givenUp]).finally(endWait)
      if (!drawn || !page.visible.value) return false
      if ('failed' in drawn) {
        showToast({ title: drawn.failed || fault })
        return false
      }
      await use(drawn.data)
      return true
    } catch {
      return false
    } finally {
      isWaiting = false
      hideLoading()
    }
  }

  async function keep(path: string) {
    try {
      await saveImageToAlbum(path)
      showToast({ title: '保存成功' })
    } catch (failure) {
      if (isRefusal(failure)) void explainRefusal('album')
      else {
        showToast({ title: NOT_SAVED })
        // The phone may have cleared the file away.
        forget()
        void file()
      }
      throw failure
    }
  }

  return {
    file,
    save: (words = '海报生成中') => withFile(words, NOT_SAVED, keep),
    /** As a picture, to a chat or to the moments; who changes their mind hears nothing. */
    share: (scene: Share['scene'] = 'WXSceneSession', words = '正在分享中') =>
      withFile(words, '分享失败，请稍后重试', (imageUrl) => sendShare({ type: 2, scene, imageUrl })),
    preview: () => withFile('海报生成中', '海报生成失败，请稍后重试', async (path) => previewImage({ urls: [path] })),
  }
}
