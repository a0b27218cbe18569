import { computed, shallowRef, watch } from 'vue'
import { sendAttachment } from '@/calls/receiveOrder'
import { LINES } from '@/forms/upload'
import { attachmentKinds, type AttachmentKind } from '@/model/receiveOrder'
import { waitingPhotos, storage } from '@/runtime/device'
import { showTips } from '@/utils'
import { isRecord } from '@/utils/record'
import { sameSession, session } from '@/utils/session'

/** An order photo that is uploaded in the background. */
export interface Delivery {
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
const REST = 3000

const isDelivery = (kept: unknown): kept is Delivery =>
  isRecord(kept) && typeof kept.photo === 'string' && Number(kept.orderID) > 0 && `${kept.kind}` in attachmentKinds

const all = shallowRef(storage.list(KEY).filter(isDelivery))
const moving = new Set<string>()
/** Photos that were queued before: pages may queue them again. */
const given = new Set(all.value.map(({ photo }) => photo))

function change(deliveries: Delivery[]) {
  all.value = deliveries
  storage.set(KEY, deliveries)
}
const mark = (photo: string, failed: string) =>
  change(all.value.map((one) => (one.photo === photo ? { ...one, failed } : one)))

function forget(photos: string[]) {
  change(all.value.filter(({ photo }) => !photos.includes(photo)))
  for (const photo of photos) void waitingPhotos.drop(photo)
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

async function sendOne({ photo, kind, orderID }: Delivery): Promise<string> {
  const path = await waitingPhotos.path(photo)
  if (!path) return '照片已不在本机'
  const answer = await sendAttachment(path, kind, orderID)
  if (!('failed' in answer)) return ''
  await pause(REST)
  const again = await sendAttachment(path, kind, orderID)
  return 'failed' in again ? again.failed : ''
}

/** Uploads photos that aren't being uploaded yet, and reports failures at the end. */
async function send(deliveries: Delivery[]) {
  const same = sameSession()
  const waiting = deliveries.filter(({ photo }) => !moving.has(photo))
  const lost = new Set<Delivery>()
  for (const { photo } of waiting) moving.add(photo)

  async function line() {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      const { photo } = next
      const failed = same() ? await sendOne(next) : 'signed out'
      moving.delete(photo)
      if (!failed) forget([photo])
      // After a sign-out, the upload resumes at the next sign-in.
      else if (same() && all.value.some((one) => one.photo === photo)) {
        mark(photo, failed)
        lost.add(next)
      }
    }
  }
  await Promise.all(Array.from({ length: LINES }, line))
  // In the order of the form, not of the failures.
  if (lost.size > 0) showTips(lossOf(deliveries.filter((one) => lost.has(one))))
}

const namesOf = (deliveries: Delivery[]) => [...new Set(deliveries.map(({ kind }) => attachmentKinds[kind]))].join('、')

const lossOf = (lost: Delivery[]) =>
  `${lost[0]?.customer}的收单有${lost.length}张照片上传失败：${namesOf(lost)}。请打开收单重新上传`

type Sent = Pick<Delivery, 'photo' | 'kind'>

/**
 * Uploads an order's photos in the background, even after a restart. After two failures a photo waits for
 * `deliverAgain`.
 */
export function deliver(order: { id: number; customer_name: string }, photos: Sent[], wait = 0) {
  const account = session.account()?.id ?? 0
  const added = photos
    .filter(({ photo }) => !given.has(photo))
    .map((one) => ({ ...one, orderID: order.id, customer: order.customer_name, account, failed: '' }))
  for (const { photo } of added) given.add(photo)
  change([...all.value, ...added])
  setTimeout(() => void send(added), wait)
}

/** Photos of an order that haven't been uploaded yet. */
export const useDeliveries = (orderID: () => number) =>
  computed(() => all.value.filter((one) => one.orderID === orderID() && one.account === session.account()?.id))

export function deliverAgain(deliveries: Delivery[]) {
  const failed = deliveries.filter((one) => one.failed)
  for (const { photo } of failed) mark(photo, '')
  void send(failed)
}

export const dropDeliveries = (deliveries: Delivery[]) => forget(deliveries.map(({ photo }) => photo))

const isNamed = (photo: string) =>
  [localStorage, sessionStorage].some((kept) => Object.values(kept).some((text) => String(text).includes(photo)))

/** Resumes interrupted uploads once their sender is signed in, and deletes photos that nothing refers to. */
export function followDeliveries(account: () => number | undefined) {
  void waitingPhotos.sweep(isNamed)
  watch(account, (id) => void send(all.value.filter((one) => one.account === id && !one.failed)), { immediate: true })
}
