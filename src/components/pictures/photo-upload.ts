import { $Helper } from '@/common/Helper'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { showTips } from '@/utils/system'
import { uploadImage } from '@/utils/upload'

/** Covers the page while pictures travel. Back ends the waiting for one that never seems to arrive. */
export function useWaiting(words = '上传中...') {
  const page = usePage()

  return async <Result>(work: Promise<Result>): Promise<Result> => {
    showLoading({ title: words })
    const forget = page.layer(stop)
    let waiting = true
    function stop() {
      if (waiting) hideLoading()
      waiting = false
      forget()
    }
    return work.finally(stop)
  }
}

/**
 * Lets the user take or pick one picture and sends it under the form's own field name. Gives its address, or nothing:
 * then the form keeps what it had.
 */
export function usePhotoUpload(field: string, words?: string) {
  const waitFor = useWaiting(words)
  let last = 0

  return async (): Promise<string | undefined> => {
    const path = await $Helper.upload.chooseImage(1).then(
      ({ tempFilePaths }) => tempFilePaths[0],
      () => undefined,
    )
    if (!path) return undefined
    const mine = ++last
    const answer = await waitFor(uploadImage({ path, name: field, formData: { fileName: field } }))
    // A newer picture has taken the place of this one.
    if (mine !== last) return undefined
    if ('url' in answer) return answer.url
    showTips(answer.failed)
    return undefined
  }
}
