import { getCurrentScope, inject, onScopeDispose, reactive, ref, watch, type Ref } from 'vue'
import { popupKey } from '@/runtime/pages/layers'
import { pageKey, usePage, type Page } from '@/runtime/pages/page'
import type { Uploaded } from './upload'

/** One picture of an uploader, in the order shown. */
export interface Picture {
  id: number
  /** The picked file, or the address of a picture that was there before. */
  src: string
  state: 'sending' | 'failed' | 'stored'
  /** How much of it has travelled. */
  percent: number
  /** The server's record of it. */
  stored?: { url: string }
  /** Nobody can take it out any more. */
  isFixed?: boolean
}

type Send = (path: string, onProgress: (percent: number) => void) => Promise<Uploaded>

/** The lists of a page, and what each is made of. */
const onPage = new WeakMap<Page, Map<Ref<Picture[]>, string>>()
let last = 0

/**
 * The pictures of one uploader: which are on their way, which failed, which are there. The uploader keeps them in its
 * own order; forms ask for all of their page with `usePagePictures`.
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
        // Nobody wants to hear any more of those still on their way.
        pictures.value = []
      })
  }
  // In a closed popup nobody sees it any more: it must hold up nobody.
  watch(inject(popupKey, ref(true)), (open) => {
    if (!open) pictures.value = pictures.value.filter(({ stored }) => stored)
  })
  const attempts = new WeakMap<Picture, number>()

  const picked = (src: string): Picture => reactive({ id: ++last, src, state: 'sending', percent: 0 })
  const given = (stored: { url: string }): Picture =>
    reactive({ id: ++last, src: stored.url, state: 'stored', percent: 100, stored })

  /** The answer changes the very picture that was sent, wherever it stands by then. */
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

/**
 * All pictures of a page, for the form that is to be sent with them:
 * `const pictures = usePagePictures()`, and among the form's checks `pictures.fault()`.
 */
export function usePagePictures() {
  const page = usePage()
  const lists = () => [...(onPage.get(page) ?? [])]
  return {
    /** Why the form has to wait: a picture is on its way, or failed and is neither sent again nor deleted. */
    fault() {
      const [, what] = lists().find(([{ value }]) => value.some(({ state }) => state !== 'stored')) ?? []
      return what && `请等待${what}上传完成后操作`
    },
    isSending: () => lists().some(([{ value }]) => value.some(({ state }) => state === 'sending')),
    /** For a form that begins anew: also what is still on its way goes. */
    clear() {
      for (const [list] of lists()) list.value = []
    },
  }
}
