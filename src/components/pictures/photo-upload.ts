import { $Helper } from '@/common/Helper'
import { chooseFile } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { showTips } from '@/utils'
import { usePictures, type Picture } from '@/forms/pictures'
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

/**
 * Sends files with the page covered, and hands over each address as it arrives:
 * `await send(paths, (url) => form.images.push(url))`.
 */
function useSender(upload: (path: string) => Promise<Uploaded>, words?: string) {
  const waitFor = useWaiting(words)
  const { pictures, picked, send } = usePictures(upload)

  async function sendAll(paths: string[], arrived: (url: string) => void) {
    const all = paths.map(picked)
    pictures.value.push(...all)
    const deliver = async (picture: Picture) => {
      const answer = await send(picture)
      if (!pictures.value.includes(picture)) return
      if ('failed' in answer) return answer.failed
      arrived(answer.url)
    }
    const failures = await waitFor(Promise.all(all.map(deliver)))
    pictures.value = pictures.value.filter((picture) => !all.includes(picture))
    // Told at the end: a toast would uncover the page while others are still on their way.
    const failed = failures.find(Boolean)
    if (failed) showTips(failed)
  }

  return {
    send: sendAll,
    /** What is still on its way has been replaced. */
    forget: () => (pictures.value = []),
    count: () => pictures.value.length,
  }
}

/** Sends picked pictures under the form's own field name. */
export const usePictureSender = (field: string, words?: string) =>
  useSender((path) => uploadImage({ path, name: field, formData: { fileName: field } }), words)

/**
 * Lets the user take or pick one picture and sends it under the form's own field name. Gives its address, or nothing:
 * then the form keeps what it had.
 */
export function usePhotoUpload(field: string, words?: string) {
  const { send, forget } = usePictureSender(field, words)

  return async (): Promise<string | undefined> => {
    const path = await $Helper.upload.chooseImage(1).then(
      ({ tempFilePaths }) => tempFilePaths[0],
      () => undefined,
    )
    if (!path) return undefined
    forget()
    let url: string | undefined
    await send([path], (address) => (url = address))
    return url
  }
}

/**
 * Lets the user pick one document, of so many megabytes at most, and sends it. Gives its name and address, or nothing:
 * `const uploadDocument = useDocumentUpload('customer_follow', 10)`.
 */
export function useDocumentUpload(category: string, maxSize?: number) {
  const { send } = useSender((path) => uploadDocument(path, category), '上传中')

  return async (): Promise<{ name: string; url: string } | undefined> => {
    const file = await chooseFile({ maxSize }).catch(() => undefined)
    if (!file) return undefined
    let url: string | undefined
    await send([file.path], (address) => (url = address))
    return url === undefined ? undefined : { name: file.name, url }
  }
}
