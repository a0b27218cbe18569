import { bareMobile, dialled } from './mobile'
import { listFrom, recordLike } from './rows'

/** A number of the phone's contacts; somebody with two of them stands there twice. */
export interface Entry {
  displayName: string
  phoneNumbers: string
  /** The number is that of a customer already. */
  is_add: boolean
}

export interface EntryGroup {
  letter: string
  data: Entry[]
}

const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']

/** The first character of each initial, in the order in which a dictionary has them. No syllable begins with I, U or V. */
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

/** Contacts with a mobile number, under their initials. All letters are there, also those without anybody. */
export function phoneBook(contacts: Contact[], customers: { phone: string }[]): EntryGroup[] {
  const known = new Set(customers.map(({ phone }) => phone))
  const groups = new Map(LETTERS.map((letter) => [letter, [] as Entry[]]))
  for (const { displayName, phoneNumbers } of contacts) {
    // Some phones give none for who has no number.
    const numbers = (phoneNumbers ?? []).map(({ value }) => bareMobile(dialled(value)))
    // The same one can stand there with the sign of the country and without.
    for (const number of new Set(numbers)) {
      if (!/^1[345789]\d{9}$/.test(number)) continue
      const entry = { displayName: displayName ?? '', phoneNumbers: number, is_add: known.has(number) }
      groups.get(letterOf(entry.displayName))?.push(entry)
    }
  }
  return [...groups].map(([letter, data]) => ({ letter, data }))
}

/** Whose numbers are those of customers by now. */
export const marked = (book: EntryGroup[], numbers: ReadonlySet<string>): EntryGroup[] =>
  book.map(({ letter, data }) => ({
    letter,
    data: data.map((entry) => (numbers.has(entry.phoneNumbers) ? { ...entry, is_add: true } : entry)),
  }))

/** As the phone has kept it since the last time. */
export const keptPhoneBook = (kept: unknown): EntryGroup[] =>
  listFrom(kept).map((group) =>
    recordLike({ letter: '', data: [{ displayName: '', phoneNumbers: '', is_add: false }] }, group),
  )
