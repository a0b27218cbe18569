import { $Helper } from '@/common/Helper'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { showTips } from '@/utils/system'
import { uploadImage } from '@/utils/upload'

/**
 * Lets the user take or pick one picture and sends it under the form's own field name. Gives its address, or nothing:
 * then the form keeps what it had. Back ends the waiting for a picture that never seems to arrive.
 */
export function usePhotoUpload(field: string, words = '上传中...') {
  const page = usePage()
  let last = 0

  return async (): Promise<string | undefined> => {
    const path = await $Helper.upload.chooseImage(1).then(
      ({ tempFilePaths }) => tempFilePaths[0],
      () => undefined,
    )
    if (!path) return undefined
    const mine = ++last
    showLoading({ title: words })
    const forget = page.layer(stopWaiting)
    let waiting = true
    function stopWaiting() {
      if (waiting) hideLoading()
      waiting = false
      forget()
    }
    const answer = await uploadImage({ path, name: field, formData: { fileName: field } })
    stopWaiting()
    // A newer picture has taken the place of this one.
    if (mine !== last) return undefined
    if ('url' in answer) return answer.url
    showTips(answer.failed)
    return undefined
  }
}
