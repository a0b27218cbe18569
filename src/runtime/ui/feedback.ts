import { reactive, shallowReactive, shallowRef, watch } from 'vue'
import { livePages, topPage } from '../pages/navigator'
import type { Page } from '../pages/page'

export interface ToastOptions {
  title?: string
  /** "none" shows the text alone, which is the rule. */
  icon?: 'success' | 'error' | 'none'
  image?: string
  mask?: boolean
  duration?: number
  position?: 'top' | 'center' | 'bottom'
  /** Tells of the network, not of what the user did: waits until the toast that is shown has been read. */
  isPatient?: boolean
}

export interface ModalOptions {
  /** Belongs to the app, not to the page in sight: it stays whatever opens or closes. */
  ofApp?: boolean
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
  /** The page that asks: the question stands over no other, and goes with it. */
  page: Page | undefined
  options: Options
  answer: (answer: Answer) => void
}

interface Cover {
  title: string
  /** The page that waits: no other is covered. */
  page: Page | undefined
}

/** There is one place for short words: a toast takes it from the loading indicator. */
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

let lastId = 0
let timer: ReturnType<typeof setTimeout> | undefined
let toast: (Notice & Pick<ToastOptions, 'isPatient'>) | undefined
/** What is said once the toast has been read. */
let next: ToastOptions | undefined
/** What a page says itself: there, a toast of the network with the same words is left out while it would stand. */
let said: { words: string; until: number; page?: Page | undefined } = { words: '', until: 0 }
const READ = 3000
const covers = new Set<Cover>()

const isInSight = ({ page }: { page: Page | undefined }) => !page || page === topPage()

/** None while a question stands: whoever waits for its answer must not keep the user from it. */
const coverInSight = () => (askedHere(modals) || askedHere(sheets) ? undefined : [...covers].findLast(isInSight))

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
  const { title = '', icon = 'none', image, mask = false, duration, position = 'center', isPatient } = options
  if (!title && !image && icon === 'none') return
  hideLoading()
  if (isPatient && title === said.words && Date.now() < said.until && topPage() === said.page) return
  if (isPatient && toast && !toast.isPatient) return void (next = options)
  endToast()
  toast = { kind: 'toast', title, icon, image, mask, position, isPatient }
  timer = setTimeout(() => {
    const following = next
    endToast()
    if (following) showToast(following)
    else draw()
  }, duration || READ)
  draw()
}

/** A toast goes once its words stand on the page: it would only cover them, and the button below them. */
export function hushToast(words: string) {
  said = { words, until: Date.now() + READ, page: topPage() }
  if (next?.title === words) next = undefined
  if (notice.value?.kind !== 'toast' || notice.value.title !== words) return
  endToast()
  draw()
}

/**
 * Loading indicator over the page in sight, so that nothing is tapped twice, until whoever has set it calls the function
 * that it gives: `covered(call())` does both.
 */
export function cover(title = '正在加载'): () => void {
  const own: Cover = { title, page: topPage() }
  endToast()
  covers.add(own)
  draw()
  return () => {
    if (covers.delete(own)) draw()
  }
}

/** Covers the page while the server is asked. */
export function covered<Result>(work: Promise<Result>, title?: string): Promise<Result> {
  return work.finally(cover(title))
}

/** One indicator for the whole app, without a function of its own to end it: `hideLoading` does, or the next toast. */
export function showLoading({ title }: { title?: string } = {}) {
  hideLoading()
  endShared = cover(title)
}
let endShared = () => {}
export const hideLoading = () => endShared()

function ask<Options, Answer>(
  queue: Asked<Options, Answer>[],
  options: Options,
  page: Page | undefined,
): Promise<Answer> {
  // A question isn't covered, neither by the words before it nor by what waits for its answer.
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

/** Dialogs wait for each other: the first one asked is the first one answered. */
export const showModal = async (options: ModalOptions) =>
  (await showChoice(options)) === 'confirm' ? 'confirm' : 'cancel'

/** For questions where "no" does something too: the back key closes them without either. */
export const showChoice = (options: ModalOptions) => ask(modals, options, options.ofApp ? undefined : topPage())

/** A notice with one button, as the phone's own alerts are. */
export const showAlert = (content: string) => showModal({ content, showCancel: false })

/** Gives the index of the chosen row, or -1 when the user cancels. */
export const showActionSheet = (options: SheetOptions) => ask(sheets, options, topPage())

/** The question that stands over the page in sight. */
export const askedHere = <One extends { page: Page | undefined }>(queue: readonly One[]) => queue.find(isInSight)

function dropAsked(queue: { page: Page | undefined }[], open: readonly Page[]) {
  for (let at = queue.length - 1; at >= 0; at--) {
    const page = queue[at]?.page
    if (page && !open.includes(page)) queue.splice(at, 1)
  }
}

// A page that closes takes its questions along, unanswered. A notice can also lead on while a picture fills the
// screen.
watch(
  livePages,
  (open) => {
    preview.shown = false
    dropAsked(modals, open)
    dropAsked(sheets, open)
    for (const one of covers) if (one.page && !open.includes(one.page)) covers.delete(one)
    // A toast is said once, on whatever page.
    const isSame = toast && notice.value?.mask === (toast.mask || coverInSight() !== undefined)
    if (!isSame && (notice.value || covers.size > 0)) draw()
  },
  { flush: 'sync' },
)

export function previewImage({ urls, current = 0, indicator = 'number', loop = true }: PreviewOptions) {
  const start = typeof current === 'number' ? current : Math.max(0, urls.indexOf(current))
  Object.assign(preview, { shown: urls.length > 0, urls, start, indicator: indicator !== 'none', loop })
}
