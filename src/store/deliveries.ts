import { computed, shallowRef, watch } from 'vue'
import { sendAttachment } from '@/calls/receiveOrder'
import { LINES } from '@/forms/upload'
import { attachmentKinds, type AttachmentKind } from '@/model/receiveOrder'
import { waitingPhotos, storage } from '@/runtime/device'
import { showTips } from '@/utils'
import { isRecord } from '@/utils/record'
import { sameSession, session } from '@/utils/session'

/** A picture on its way to an order with headquarters. */
export interface Delivery {
  /** Its name among the photos that the phone keeps. */
  photo: string
  kind: AttachmentKind
  orderID: number
  customer: string
  /** Who sends it: it waits until he is signed in. */
  account: number
  /** Why it did not arrive; empty as long as it is on its way. */
  failed: string
}

const KEY = 'deliveries'
/** A line that has broken needs a moment. */
const REST = 3000

const isDelivery = (kept: unknown): kept is Delivery =>
  isRecord(kept) && typeof kept.photo === 'string' && Number(kept.orderID) > 0 && `${kept.kind}` in attachmentKinds

const all = shallowRef(storage.list(KEY).filter(isDelivery))
const moving = new Set<string>()
/** Each goes once, however often its page says that the order stands. */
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

/** Sends what is not on its way yet, and says at the end what did not arrive. */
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
      // After a sign-out meanwhile, it goes on its way again at the next sign-in.
      else if (same() && all.value.some((one) => one.photo === photo)) {
        mark(photo, failed)
        lost.add(next)
      }
    }
  }
  await Promise.all(Array.from({ length: LINES }, line))
  // Named in the order of the form, whichever failed first.
  if (lost.size > 0) showTips(lossOf(deliveries.filter((one) => lost.has(one))))
}

const namesOf = (deliveries: Delivery[]) => [...new Set(deliveries.map(({ kind }) => attachmentKinds[kind]))].join('、')

const lossOf = (lost: Delivery[]) =>
  `${lost[0]?.customer}的收单有${lost.length}张照片上传失败：${namesOf(lost)}。请打开收单重新上传`

type Sent = Pick<Delivery, 'photo' | 'kind'>

/**
 * Sends the pictures of an order, whatever page is open by then and also after a restart. What fails twice stays with
 * its order until somebody sends it again.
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

/** The pictures of one order that have not arrived. */
export const useDeliveries = (orderID: () => number) =>
  computed(() => all.value.filter((one) => one.orderID === orderID() && one.account === session.account()?.id))

export function deliverAgain(deliveries: Delivery[]) {
  const failed = deliveries.filter((one) => one.failed)
  for (const { photo } of failed) mark(photo, '')
  void send(failed)
}

/** The order is gone, or the dealer does without them. */
export const dropDeliveries = (deliveries: Delivery[]) => forget(deliveries.map(({ photo }) => photo))

const isNamed = (photo: string) =>
  [localStorage, sessionStorage].some((kept) => Object.values(kept).some((text) => String(text).includes(photo)))

/** What was on its way when the app ended goes on as soon as its sender is there. */
export function followDeliveries(account: () => number | undefined) {
  void waitingPhotos.sweep(isNamed)
  watch(account, (id) => void send(all.value.filter((one) => one.account === id && !one.failed)), { immediate: true })
}
