import { bareMobile, stripSeparators } from './mobile'
import { listFrom, recordLike } from './rows'

/** A number in the phone's contacts. People with several numbers have several entries. */
export interface Entry {
  displayName: string
  phoneNumbers: string
  /** The number belongs to a customer. */
  is_add: boolean
}

export interface EntryGroup {
  letter: string
  data: Entry[]
}

const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']

/** The first character of each initial in dictionary order. No syllable begins with I, U or V. */
const firsts = [...'A吖B八C嚓D咑E妸F发G旮H哈J丌K咔L垃M呣N拏O喔P妑Q七R呥S仨T他W屲X夕Y丫Z帀'.matchAll(/(\w)(\W)/g)]
const dictionary = new Intl.Collator('zh-u-co-pinyin')

export function letterOf(name: string): string {
  const first = name.trim().charAt(0).toUpperCase()
  if (/[A-Z]/.test(first)) return first
  if (!/[\u4e00-\u9fa5]/.test(first)) return '#'
  return firsts.findLast(([, , character = '']) => dictionary.compare(character, first) <= 0)?.[1] ?? 'A'
}

interface Contact {
  displayName: string
  phoneNumbers: { value: string }[]
}

/** Contacts with a mobile number by initial. Contains all letters, even empty ones. */
export function phoneBook(contacts: Contact[], customers: { phone: string }[]): EntryGroup[] {
  const known = new Set(customers.map(({ phone }) => phone))
  const groups = new Map(LETTERS.map((letter) => [letter, [] as Entry[]]))
  for (const { displayName, phoneNumbers } of contacts) {
    // Some phones return null for contacts without a number.
    const numbers = (phoneNumbers ?? []).map(({ value }) => bareMobile(stripSeparators(value)))
    // A number may be saved twice, with and without the country code.
    for (const number of new Set(numbers)) {
      if (!/^1[345789]\d{9}$/.test(number)) continue
      const entry = { displayName: displayName ?? '', phoneNumbers: number, is_add: known.has(number) }
      groups.get(letterOf(entry.displayName))?.push(entry)
    }
  }
  return [...groups].map(([letter, data]) => ({ letter, data }))
}

/** Marks the numbers that belong to customers. */
export const markCustomers = (book: EntryGroup[], numbers: ReadonlySet<string>): EntryGroup[] =>
  book.map(({ letter, data }) => ({
    letter,
    data: data.map((entry) => (numbers.has(entry.phoneNumbers) ? { ...entry, is_add: true } : entry)),
  }))

export const keptPhoneBook = (kept: unknown): EntryGroup[] =>
  listFrom(kept).map((group) =>
    recordLike({ letter: '', data: [{ displayName: '', phoneNumbers: '', is_add: false }] }, group),
  )
