import { isRecord } from '@/utils/record'
import { listFrom, recordLike, rowsLike } from './rows'

export const PICTURE = 1
const DOCUMENT = 2

/** An attachment of a follow record. Pictures come first. */
export interface Enclosure {
  url: string
  type: typeof PICTURE | typeof DOCUMENT
}

/** A follow-up on a customer, with notes. */
export interface FollowRecord {
  id: number
  title: string
  content: string
  follow_time: number
  /** 0 for entries by the system. */
  sub_account_id: number
  sub_account_name: string
  pictures: string[]
  documents: string[]
}

export function followFrom(sent: unknown): FollowRecord {
  const blank = { id: 0, title: '', content: '', follow_time: 0, sub_account_id: 0, sub_account_name: '' }
  const { id, title, content, follow_time, sub_account_id, sub_account_name } = recordLike(blank, sent)
  // `enlosure` is the server's spelling.
  const attachments = rowsLike({ url: '', type: 0 }, isRecord(sent) ? (sent.enlosure ?? sent.enclosure) : [])
  const urls = (wanted: number) => attachments.flatMap(({ url, type }) => (type === wanted && url ? [url] : []))
  return {
    id,
    title,
    content,
    follow_time,
    sub_account_id,
    sub_account_name,
    pictures: urls(PICTURE),
    documents: urls(DOCUMENT),
  }
}

/** Attachments in the format of a follow record. */
export const enclosureOf = (pictures: string[], documents: string[]): Enclosure[] => [
  ...pictures.map((url) => ({ url, type: PICTURE }) as const),
  ...documents.map((url) => ({ url, type: DOCUMENT }) as const),
]

const blankBrowse = { total: 0, time: 0, carxing: { fullname: '', price: 0, fengmian_image: '' } }

/** A model that a customer has viewed. */
type BrowseRecord = typeof blankBrowse

/** A customer's views of new or used cars. Prices in yuan. */
export interface BrowseGroup {
  key: 'car' | 'usedCar'
  list: BrowseRecord[]
  total: number
  max: number
  min: number
}

export function browseGroupsFrom(sent: unknown): BrowseGroup[] {
  const given = isRecord(sent) ? sent : {}
  return (['car', 'usedCar'] as const).map((key) => {
    const list = listFrom(given[key]).map((row) => recordLike(blankBrowse, row))
    const prices = list.map(({ carxing }) => carxing.price)
    return {
      key,
      list,
      total: list.reduce((sum, { total }) => sum + total, 0),
      max: Math.max(0, ...prices),
      // A single model has no minimum.
      min: prices.length > 1 ? Math.min(...prices) : 0,
    }
  })
}

const blankVisit = { id: 0, title: '', content: '', create_time: 0, action_time: 0 }

/** An action of a customer in the customers' app. */
export type Visit = typeof blankVisit
export const visitFrom = (sent: unknown): Visit => recordLike(blankVisit, sent)

const blankAppUser = { id: 0, username: '', phone: '', avatar_image: '', reg_region: '' }

/** The registered user of the customers' app behind a record. */
export type AppUser = typeof blankAppUser
export const appUserFrom = (sent: unknown): AppUser => recordLike(blankAppUser, sent)

const blankArrival = {
  id: 0,
  customer: { id: 0, customer_name: '' },
  create_time: 0,
  remind_time: 0,
  arrival_time: 0,
  remark: '',
  /** 0 not answered, 1 arrived, -1 didn't arrive. */
  is_arrival: 0,
}

/** A lead's announced visit to the store. */
export type ArrivalRemind = typeof blankArrival
export const arrivalFrom = (sent: unknown): ArrivalRemind => recordLike(blankArrival, sent)
