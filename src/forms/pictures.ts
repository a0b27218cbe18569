import { getCurrentScope, inject, onScopeDispose, reactive, ref, watch, type Ref } from 'vue'
import { popupKey } from '@/runtime/pages/layers'
import { pageKey, usePage, type Page } from '@/runtime/pages/page'
import type { Uploaded } from './upload'

export interface Picture {
  id: number
  /** Local path of the picked file, or URL of a stored picture. */
  src: string
  state: 'sending' | 'failed' | 'stored'
  percent: number
  /** The server's record of the picture. */
  stored?: { url: string }
  /** Can't be removed. */
  isFixed?: boolean
}

type Send = (path: string, onProgress: (percent: number) => void) => Promise<Uploaded>

/** Each page's picture lists, with the label used in messages. */
const onPage = new WeakMap<Page, Map<Ref<Picture[]>, string>>()
let last = 0

/**
 * The pictures of one uploader, in display order, with their upload state. Forms check all uploaders of their page with
 * `usePagePictures`.
 */
export function usePictures(upload: Send, what = '图片') {
  const pictures = ref<Picture[]>([])
  const page = inject(pageKey, undefined)
  if (page) {
    const others = onPage.get(page) ?? new Map()
    onPage.set(page, others.set(pictures, what))
    if (getCurrentScope())
      onScopeDispose(() => {
        others.delete(pictures)
        // Uploaders report failures of listed pictures only, so nothing is shown after the page has closed.
        pictures.value = []
      })
  }
  // A closed popup shows no failed uploads, so they must not block the form.
  watch(inject(popupKey, ref(true)), (open) => {
    if (!open) pictures.value = pictures.value.filter(({ stored }) => stored)
  })
  const attempts = new WeakMap<Picture, number>()

  const picked = (src: string): Picture => reactive({ id: ++last, src, state: 'sending', percent: 0 })
  const given = (stored: { url: string }): Picture =>
    reactive({ id: ++last, src: stored.url, state: 'stored', percent: 100, stored })

  /** Updates the given picture, even if the list was reordered meanwhile. */
  async function send(picture: Picture): Promise<Uploaded> {
    const attempt = (attempts.get(picture) ?? 0) + 1
    attempts.set(picture, attempt)
    Object.assign(picture, { state: 'sending', percent: 0 })
    const isLatest = () => picture.state === 'sending' && attempts.get(picture) === attempt
    const answer = await upload(picture.src, (percent) => {
      if (isLatest()) picture.percent = percent
    })
    if (picture.state === 'stored') return answer
    if ('url' in answer) Object.assign(picture, { state: 'stored', percent: 100, stored: answer })
    else if (isLatest()) picture.state = 'failed'
    return answer
  }

  return { pictures, picked, given, send }
}

/** All pictures of a page. Forms add `pictures.error()` to their checks. */
export function usePagePictures() {
  const page = usePage()
  const lists = () => [...(onPage.get(page) ?? [])]
  return {
    /** Message if a picture is still uploading, or has failed and was neither retried nor removed. */
    error() {
      const [, what] = lists().find(([{ value }]) => value.some(({ state }) => state !== 'stored')) ?? []
      return what && `请等待${what}上传完成后操作`
    },
    isSending: () => lists().some(([{ value }]) => value.some(({ state }) => state === 'sending')),
    /** Removes all pictures, including those still uploading. */
    clear() {
      for (const [list] of lists()) list.value = []
    },
  }
}
