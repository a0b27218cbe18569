import { $Helper } from '@/common/Helper'
import { chooseFile } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { showTips } from '@/utils'
import { usePictures } from '@/forms/pictures'
import { uploadDocument, uploadImage, type Uploaded } from '@/forms/upload'

/** Covers the page while pictures travel. Back ends the waiting for one that never seems to arrive. */
function useWaiting(words = '上传中...') {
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

/** Sends one file with the page covered, and gives its address. Another one that follows takes its place. */
function useSender(upload: (path: string) => Promise<Uploaded>, words?: string) {
  const waitFor = useWaiting(words)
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
 * Lets the user take or pick one picture and sends it under the form's own field name. Gives its address, or nothing:
 * then the form keeps what it had.
 */
export function usePhotoUpload(field: string, words?: string) {
  const send = useSender((path) => uploadImage({ path, name: field, formData: { fileName: field } }), words)

  return async (): Promise<string | undefined> => {
    const path = await $Helper.upload.chooseImage(1).then(
      ({ tempFilePaths }) => tempFilePaths[0],
      () => undefined,
    )
    return path && send(path)
  }
}

/**
 * Lets the user pick one document, of so many megabytes at most, and sends it. Gives its name and address, or nothing:
 * `const uploadDocument = useDocumentUpload('customer_follow', 10)`.
 */
export function useDocumentUpload(category: string, maxSize?: number) {
  const send = useSender((path) => uploadDocument(path, category), '上传中')

  return async (): Promise<{ name: string; url: string } | undefined> => {
    const file = await chooseFile({ maxSize }).catch(() => undefined)
    const url = file && (await send(file.path))
    return url ? { name: file.name, url } : undefined
  }
}
