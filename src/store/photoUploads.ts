import { computed, shallowRef, watch } from 'vue'
import { sendAttachment } from '@/calls/receiveOrder'
import { MAX_UPLOADS } from '@/forms/upload'
import { attachmentKinds, type AttachmentKind } from '@/model/receiveOrder'
import { waitingPhotos, storage } from '@/runtime/device'
import { isRecord } from '@/utils/record'
import { sameSession, session } from '@/utils/session'
import { showTips } from '@/utils/system'

/** An order photo that is uploaded in the background. */
export interface PhotoUpload {
  /** Key in `waitingPhotos`. */
  photo: string
  kind: AttachmentKind
  orderID: number
  customer: string
  /** The sender's id: the upload waits until they are signed in. */
  account: number
  /** Error message; empty while uploading. */
  failed: string
}

const KEY = 'deliveries'
/** Milliseconds before a retry. */
const RETRY_DELAY = 3000

const isPhotoUpload = (kept: unknown): kept is PhotoUpload =>
  isRecord(kept) && typeof kept.photo === 'string' && Number(kept.orderID) > 0 && `${kept.kind}` in attachmentKinds

const all = shallowRef(storage.list(KEY).filter(isPhotoUpload))
const uploading = new Set<string>()
/** Photos that were queued before: pages may queue them again. */
const queued = new Set(all.value.map(({ photo }) => photo))

function change(uploads: PhotoUpload[]) {
  all.value = uploads
  storage.set(KEY, uploads)
}
const mark = (photo: string, failed: string) =>
  change(all.value.map((upload) => (upload.photo === photo ? { ...upload, failed } : upload)))

function remove(photos: string[]) {
  change(all.value.filter(({ photo }) => !photos.includes(photo)))
  for (const photo of photos) void waitingPhotos.remove(photo)
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

async function sendOne({ photo, kind, orderID }: PhotoUpload): Promise<string> {
  const path = await waitingPhotos.path(photo)
  if (!path) return '照片已不在本机'
  const answer = await sendAttachment(path, kind, orderID)
  if (!('failed' in answer)) return ''
  await pause(RETRY_DELAY)
  const retried = await sendAttachment(path, kind, orderID)
  return 'failed' in retried ? retried.failed : ''
}

/** Uploads photos that aren't being uploaded yet, and reports failures at the end. */
async function send(uploads: PhotoUpload[]) {
  const same = sameSession()
  const waiting = uploads.filter(({ photo }) => !uploading.has(photo))
  const failures = new Set<PhotoUpload>()
  for (const { photo } of waiting) uploading.add(photo)

  async function worker() {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const { photo } = next
      const failed = same() ? await sendOne(next) : 'signed out'
      uploading.delete(photo)
      if (!failed) remove([photo])
      // After a sign-out, the upload resumes at the next sign-in.
      else if (same() && all.value.some((upload) => upload.photo === photo)) {
        mark(photo, failed)
        failures.add(next)
      }
    }
  }
  await Promise.all(Array.from({ length: MAX_UPLOADS }, worker))
  // In the order of the form, not of the failures.
  if (failures.size > 0) showTips(failureText(uploads.filter((upload) => failures.has(upload))))
}

const namesOf = (uploads: PhotoUpload[]) => [...new Set(uploads.map(({ kind }) => attachmentKinds[kind]))].join('、')

const failureText = (failures: PhotoUpload[]) =>
  `${failures[0]?.customer}的收单有${failures.length}张照片上传失败：${namesOf(failures)}。请打开收单重新上传`

type Sent = Pick<PhotoUpload, 'photo' | 'kind'>

/**
 * Uploads an order's photos in the background, even after a restart. After two failures a photo waits for
 * `retryUploads`.
 */
export function uploadPhotos(order: { id: number; customer_name: string }, photos: Sent[], wait = 0) {
  const account = session.account()?.id ?? 0
  const added = photos
    .filter(({ photo }) => !queued.has(photo))
    .map((upload) => ({ ...upload, orderID: order.id, customer: order.customer_name, account, failed: '' }))
  for (const { photo } of added) queued.add(photo)
  change([...all.value, ...added])
  setTimeout(() => void send(added), wait)
}

/** Photos of an order that haven't been uploaded yet. */
export const usePhotoUploads = (orderID: () => number) =>
  computed(() => all.value.filter((upload) => upload.orderID === orderID() && upload.account === session.account()?.id))

export function retryUploads(uploads: PhotoUpload[]) {
  const failed = uploads.filter((upload) => upload.failed)
  for (const { photo } of failed) mark(photo, '')
  void send(failed)
}

export const cancelUploads = (uploads: PhotoUpload[]) => remove(uploads.map(({ photo }) => photo))

const isReferenced = (photo: string) =>
  [localStorage, sessionStorage].some((kept) => Object.values(kept).some((text) => String(text).includes(photo)))

/** Resumes interrupted uploads once their sender is signed in, and deletes photos that nothing refers to. */
export function resumeUploads(account: () => number | undefined) {
  void waitingPhotos.sweep(isReferenced)
  watch(account, (id) => void send(all.value.filter((upload) => upload.account === id && !upload.failed)), {
    immediate: true,
  })
}
