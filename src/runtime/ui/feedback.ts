import { reactive, shallowReactive, shallowRef, watch } from 'vue'
import { livePages } from '../pages/navigator'

export interface ToastOptions {
  title?: string
  /** "none" shows the text alone, which is the rule. */
  icon?: 'success' | 'error' | 'none'
  image?: string
  mask?: boolean
  duration?: number
  position?: 'top' | 'center' | 'bottom'
}

export interface ModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  cancelText?: string
  cancelColor?: string
  confirmText?: string
  confirmColor?: string
}

export interface SheetOptions {
  title?: string
  items: string[]
  cancelText?: string
}

export interface PreviewOptions {
  urls: string[]
  current?: number | string
  indicator?: 'number' | 'default' | 'none'
  loop?: boolean
}

interface Notice {
  kind: 'toast' | 'loading'
  title: string
  mask: boolean
  icon?: ToastOptions['icon']
  image?: string
  position: NonNullable<ToastOptions['position']>
}

interface Asked<Options, Answer> {
  id: number
  options: Options
  answer: (answer: Answer) => void
}

/** There is one place for short words: a toast takes it from the loading indicator, and a later hide leaves it alone. */
export const notice = shallowRef<Notice>()
export const modals = shallowReactive<Asked<ModalOptions, 'confirm' | 'cancel' | 'back'>[]>([])
export const sheets = shallowReactive<Asked<SheetOptions, number>[]>([])
export const preview = reactive<{ shown: boolean; urls: string[]; start: number; indicator: boolean; loop: boolean }>({
  shown: false,
  urls: [],
  start: 0,
  indicator: true,
  loop: true,
})

let timer: ReturnType<typeof setTimeout> | undefined
let lastId = 0

export function showToast({
  title = '',
  icon = 'none',
  image,
  mask = false,
  duration,
  position = 'center',
}: ToastOptions) {
  clearTimeout(timer)
  notice.value = { kind: 'toast', title, icon, image, mask, position }
  timer = setTimeout(() => (notice.value = undefined), duration || 3000)
}

/** A toast goes once its words stand on the page: it would only cover them, and the button below them. */
export function hushToast(words: string) {
  if (notice.value?.kind === 'toast' && notice.value.title === words) notice.value = undefined
}

export function showLoading({ title = '正在加载' }: { title?: string } = {}) {
  clearTimeout(timer)
  notice.value = { kind: 'loading', title, mask: true, position: 'center' }
}

export function hideLoading() {
  if (notice.value?.kind === 'loading') notice.value = undefined
}

function ask<Options, Answer>(queue: Asked<Options, Answer>[], options: Options): Promise<Answer> {
  // A question isn't covered by the words before it.
  if (notice.value?.kind === 'toast') notice.value = undefined
  return new Promise((resolve) => {
    const id = ++lastId
    const answer = (given: Answer) => {
      const at = queue.findIndex((asked) => asked.id === id)
      if (at >= 0) queue.splice(at, 1)
      resolve(given)
    }
    queue.push({ id, options, answer })
  })
}

/** Dialogs wait for each other: the first one asked is the first one answered. */
export const showModal = async (options: ModalOptions) =>
  (await showChoice(options)) === 'confirm' ? 'confirm' : 'cancel'

/** For questions where "no" does something too: the back key closes them without either. */
export const showChoice = (options: ModalOptions) => ask(modals, options)

/** A notice with one button, as the phone's own alerts are. */
export const showAlert = (content: string) => showModal({ content, showCancel: false })

/** Gives the index of the chosen row, or -1 when the user cancels. */
export const showActionSheet = (options: SheetOptions) => ask(sheets, options)

/** Whoever leaves takes the questions along, unanswered: their pages are gone. */
export const dropQuestions = () => void (modals.length = sheets.length = 0)

// A notice can lead on while a picture fills the screen.
watch(livePages, () => (preview.shown = false), { flush: 'sync' })

export function previewImage({ urls, current = 0, indicator = 'number', loop = true }: PreviewOptions) {
  const start = typeof current === 'number' ? current : Math.max(0, urls.indexOf(current))
  Object.assign(preview, { shown: urls.length > 0, urls, start, indicator: indicator !== 'none', loop })
}
