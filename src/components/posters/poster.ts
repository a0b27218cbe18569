import { isRefusal, explainRefusal, saveImageToAlbum, type Share } from '@/runtime/device'
import { revokeLocalPath } from '@/runtime/device/local-files'
import { usePage } from '@/runtime/pages'
import { hideLoading, previewImage, showLoading, showToast } from '@/runtime/ui'
import { sendShare } from '@/utils/share'
import { drawPicture, type Drawn, type Shape } from './drawn-picture'

/** The content of a poster, or the reason why there is none, such as a missing QR code. */
type Layout = Shape[] | { failed: string }

const NOT_SAVED = '保存失败，请稍后重试'

/**
 * A poster to save or share. Every tap calls `layout`, and draws the poster again only if it has changed. A tap waits
 * for a drawing in progress, and an outdated drawing is never used. `save` and `share` show the user the result, and
 * return whether they succeeded.
 * @example
 * const poster = usePoster(750, 1334, async () => [{ picture: await code(), … }])
 * await poster.share('WXSceneTimeline')
 */
export function usePoster(width: number, height: number, layout: () => Layout | Promise<Layout>) {
  const page = usePage()
  let current: { of: string; drawn: Promise<Drawn> } | undefined
  let isWaiting = false

  /** Deletes the file after a minute, as it may still be in use to share or save it. */
  const discard = () => {
    void current?.drawn.then((drawn) => 'data' in drawn && setTimeout(revokeLocalPath, 60_000, drawn.data))
    current = undefined
  }
  page.onUnload(discard)

  /** Returns the current file, or draws it. Called in advance when a sheet with 分享 and 保存 opens. */
  async function file(): Promise<Drawn> {
    const shapes = await layout()
    if ('failed' in shapes) return shapes
    const of = JSON.stringify(shapes)
    if (current?.of === of) return current.drawn
    discard()
    const drawing = { of, drawn: drawPicture(width, height, shapes) }
    current = drawing
    const drawn = await drawing.drawn
    // The next tap tries again.
    if ('failed' in drawn && current === drawing) current = undefined
    return drawn
  }

  /**
   * Uses the file, unless another action waits for it or the user has left the page. The back button cancels waiting.
   */
  async function withFile(
    loadingText: string,
    errorText: string,
    use: (path: string) => Promise<unknown>,
  ): Promise<boolean> {
    if (isWaiting) {
      showLoading({ title: '海报生成中,请稍等' })
      return false
    }
    isWaiting = true
    showLoading({ title: loadingText })
    let endWait = () => {}
    const givenUp = new Promise<void>((giveUp) => (endWait = page.layer(giveUp)))
    try {
      const drawn = await Promise.race([file(), givenUp]).finally(endWait)
      if (!drawn || !page.visible.value) return false
      if ('failed' in drawn) {
        showToast({ title: drawn.failed || errorText })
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

  async function saveToAlbum(path: string) {
    try {
      await saveImageToAlbum(path)
      showToast({ title: '保存成功' })
    } catch (failure) {
      if (isRefusal(failure)) void explainRefusal('album')
      else {
        showToast({ title: NOT_SAVED })
        // The phone may have cleared the file away.
        discard()
        void file()
      }
      throw failure
    }
  }

  return {
    file,
    save: (loadingText = '海报生成中') => withFile(loadingText, NOT_SAVED, saveToAlbum),
    /** Shares the picture in a chat or in moments. Shows no message if the user cancels. */
    share: (scene: Share['scene'] = 'WXSceneSession', loadingText = '正在分享中') =>
      withFile(loadingText, '分享失败，请稍后重试', (imageUrl) => sendShare({ type: 2, scene, imageUrl })),
    preview: () => withFile('海报生成中', '海报生成失败，请稍后重试', async (path) => previewImage({ urls: [path] })),
  }
}
