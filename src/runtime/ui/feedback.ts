import { reactive, shallowReactive, shallowRef, watch } from 'vue'
import { livePages, topPage } from '../pages/navigator'
import type { Page } from '../pages/page'

export interface ToastOptions {
  title?: string
  /** "none", the default, shows the text alone. */
  icon?: 'success' | 'error' | 'none'
  image?: string
  mask?: boolean
  duration?: number
  position?: 'top' | 'center' | 'bottom'
  /** About the network, not about what the user did: waits until any other toast has disappeared. */
  isLowPriority?: boolean
}

export interface ModalOptions {
  /** Belongs to the app, not to the current page: it stays open whatever page opens or closes. */
  isAppWide?: boolean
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

interface Dialog<Options, Answer> {
  id: number
  /** The page that asks. The dialog appears only there, and closes with it. */
  page: Page | undefined
  options: Options
  answer: (answer: Answer) => void
}

interface Cover {
  title: string
  /** The page that is waiting. No other is covered. */
  page: Page | undefined
}

/** The toast or loading indicator on the screen. A toast replaces the indicator. */
export const notice = shallowRef<Notice>()
export const modals = shallowReactive<Dialog<ModalOptions, 'confirm' | 'cancel' | 'back'>[]>([])
export const sheets = shallowReactive<Dialog<SheetOptions, number>[]>([])
export const preview = reactive<{ shown: boolean; urls: string[]; start: number; indicator: boolean; loop: boolean }>({
  shown: false,
  urls: [],
  start: 0,
  indicator: true,
  loop: true,
})

let lastId = 0
let timer: ReturnType<typeof setTimeout> | undefined
let toast: (Notice & Pick<ToastOptions, 'isLowPriority'>) | undefined
/** Shown after the current toast. */
let next: ToastOptions | undefined
/**
 * An error shown on the page itself. There, network toasts with the same text are skipped for as long as a toast
 * would last.
 */
let shownError: { message: string; until: number; page?: Page | undefined } = { message: '', until: 0 }
const TOAST_DURATION = 3000
const covers = new Set<Cover>()

const isInSight = ({ page }: { page: Page | undefined }) => !page || page === topPage()

/** Returns undefined while a dialog is open, as the user has to answer it. */
const coverInSight = () =>
  currentDialog(modals) || currentDialog(sheets) ? undefined : [...covers].findLast(isInSight)

function draw() {
  const cover = coverInSight()
  if (toast) notice.value = { ...toast, mask: toast.mask || cover !== undefined }
  else notice.value = cover && { kind: 'loading', title: cover.title, mask: true, position: 'center' }
}

function endToast() {
  clearTimeout(timer)
  toast = next = undefined
}

export function showToast(options: ToastOptions) {
  const { title = '', icon = 'none', image, mask = false, duration, position = 'center', isLowPriority } = options
  if (!title && !image && icon === 'none') return
  hideLoading()
  if (isLowPriority && title === shownError.message && Date.now() < shownError.until && topPage() === shownError.page)
    return
  if (isLowPriority && toast && !toast.isLowPriority) return void (next = options)
  endToast()
  toast = { kind: 'toast', title, icon, image, mask, position, isLowPriority }
  timer = setTimeout(() => {
    const following = next
    endToast()
    if (following) showToast(following)
    else draw()
  }, duration || TOAST_DURATION)
  draw()
}

/** Removes a toast whose text is shown on the page: it would cover the text and the button below. */
export function dismissToast(message: string) {
  shownError = { message, until: Date.now() + TOAST_DURATION, page: topPage() }
  if (next?.title === message) next = undefined
  if (notice.value?.kind !== 'toast' || notice.value.title !== message) return
  endToast()
  draw()
}

/**
 * Covers the current page with a loading indicator, so that nothing is tapped twice. Returns a function that removes
 * it. `withLoading(call())` does both.
 */
export function coverPage(title = '正在加载'): () => void {
  const own: Cover = { title, page: topPage() }
  endToast()
  covers.add(own)
  draw()
  return () => {
    if (covers.delete(own)) draw()
  }
}

export function withLoading<Result>(work: Promise<Result>, title?: string): Promise<Result> {
  return work.finally(coverPage(title))
}

/** Shows a loading indicator until `hideLoading` or the next toast. The whole app shares it. */
export function showLoading({ title }: { title?: string } = {}) {
  hideLoading()
  endShared = coverPage(title)
}
let endShared = () => {}
export const hideLoading = () => endShared()

function ask<Options, Answer>(
  queue: Dialog<Options, Answer>[],
  options: Options,
  page: Page | undefined,
): Promise<Answer> {
  // Neither the last toast nor a loading indicator may cover the dialog.
  endToast()
  return new Promise((resolve) => {
    const id = ++lastId
    const answer = (given: Answer) => {
      const at = queue.findIndex((asked) => asked.id === id)
      if (at >= 0) queue.splice(at, 1)
      if (covers.size > 0) draw()
      resolve(given)
    }
    queue.push({ id, page, options, answer })
    draw()
  })
}

/** Shows a dialog. Several ones appear one after the other. */
export const showModal = async (options: ModalOptions) =>
  (await showChoice(options)) === 'confirm' ? 'confirm' : 'cancel'

/** For dialogs where cancelling has an effect, too. The back key closes them without any, and returns "back". */
export const showChoice = (options: ModalOptions) => ask(modals, options, options.isAppWide ? undefined : topPage())

export const showAlert = (content: string) => showModal({ content, showCancel: false })

/** Returns the index of the chosen row, or -1 if the user cancels. */
export const showActionSheet = (options: SheetOptions) => ask(sheets, options, topPage())

/** Returns the dialog to show on the current page. */
export const currentDialog = <One extends { page: Page | undefined }>(queue: readonly One[]) => queue.find(isInSight)

function dropDialogs(queue: { page: Page | undefined }[], open: readonly Page[]) {
  for (let at = queue.length - 1; at >= 0; at--) {
    const page = queue[at]?.page
    if (page && !open.includes(page)) queue.splice(at, 1)
  }
}

// A page that closes takes its dialogs with it, unanswered. The picture preview closes with any change, as a tap on a
// notification can open another page below it.
watch(
  livePages,
  (open) => {
    preview.shown = false
    dropDialogs(modals, open)
    dropDialogs(sheets, open)
    for (const one of covers) if (one.page && !open.includes(one.page)) covers.delete(one)
    // A toast stays when the page changes. It is only set again if its overlay changes.
    const isSame = toast && notice.value?.mask === (toast.mask || coverInSight() !== undefined)
    if (!isSame && (notice.value || covers.size > 0)) draw()
  },
  { flush: 'sync' },
)

export function previewImage({ urls, current = 0, indicator = 'number', loop = true }: PreviewOptions) {
  const start = typeof current === 'number' ? current : Math.max(0, urls.indexOf(current))
  Object.assign(preview, { shown: urls.length > 0, urls, start, indicator: indicator !== 'none', loop })
}
