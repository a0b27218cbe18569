import { $Helper } from '@/common/Helper'
import { usePictures } from '@/forms/pictures'
import { uploadDocument, uploadImage, type Uploaded } from '@/forms/upload'
import { chooseFile } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { showTips } from '@/utils/system'

/** Shows a loading overlay during an upload. The back button closes it, in case the upload never ends. */
function useWaiting(uploadingText = '上传中...') {
  const page = usePage()

  return async <Result>(work: Promise<Result>): Promise<Result> => {
    showLoading({ title: uploadingText })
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
 * Uploads a file under a loading overlay. Returns its URL, or undefined if it failed or was replaced by another one.
 */
function useSender(upload: (path: string) => Promise<Uploaded>, uploadingText?: string) {
  const waitFor = useWaiting(uploadingText)
  const { pictures, picked, send } = usePictures(upload)

  return async (path: string): Promise<string | undefined> => {
    const picture = picked(path)
    pictures.value = [picture]
    const answer = await waitFor(send(picture))
    if (!pictures.value.includes(picture)) return
    pictures.value = []
    if ('url' in answer) return answer.url
    showTips(answer.failed)
  }
}

/**
 * Lets the user choose a picture, and uploads it under the form's field name. Returns its URL, or undefined if the
 * form should keep its old one.
 */
export function usePhotoUpload(field: string, uploadingText?: string) {
  const send = useSender((path) => uploadImage({ path, name: field, formData: { fileName: field } }), uploadingText)

  return async (): Promise<string | undefined> => {
    const path = await $Helper.upload.chooseImage(1).then(
      ({ tempFilePaths }) => tempFilePaths[0],
      () => undefined,
    )
    return path && send(path)
  }
}

/**
 * Lets the user choose a document of up to `maxSize` megabytes, and uploads it. Returns its name and URL, or
 * undefined.
 */
export function useDocumentUpload(category: string, maxSize?: number) {
  const send = useSender((path) => uploadDocument(path, category), '上传中')

  return async (): Promise<{ name: string; url: string } | undefined> => {
    const file = await chooseFile({ maxSize }).catch(() => undefined)
    const url = file && (await send(file.path))
    return url ? { name: file.name, url } : undefined
  }
}
