import { $Helper } from '@/common/Helper'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { usePictures } from '@/utils/pictures'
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
 * Sends picked pictures under the form's own field name, with the page covered, and hands over each address as it
 * arrives: `await send(paths, (url) => form.images.push(url))`.
 */
export function usePictureSender(field: string, words?: string) {
  const waitFor = useWaiting(words)
  const { pictures, picked, send } = usePictures((path) =>
    uploadImage({ path, name: field, formData: { fileName: field } }),
  )

  async function sendAll(paths: string[], arrived: (url: string) => void) {
    const all = paths.map(picked)
    pictures.value.push(...all)
    const isWanted = (picture: (typeof all)[number]) => pictures.value.includes(picture)
    const answers = await waitFor(
      Promise.all(
        all.map(async (picture) => {
          const answer = await send(picture)
          if (!isWanted(picture)) return
          if ('url' in answer) arrived(answer.url)
          else return answer.failed
        }),
      ),
    )
    pictures.value = pictures.value.filter((picture) => !all.includes(picture))
    // Told at the end: a toast would uncover the page while other pictures are still on their way.
    const failed = answers.find(Boolean)
    if (failed) showTips(failed)
  }

  return {
    send: sendAll,
    /** What is still on its way has been replaced. */
    forget: () => (pictures.value = []),
    count: () => pictures.value.length,
  }
}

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
