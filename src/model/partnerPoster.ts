import { recordLike } from './rows'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A poster by which partners are found, chosen among all of them. */
    receivePoster: PartnerPoster
  }
}

const blankPoster = {
  id: 0,
  /** Its picture. */
  url: '',
  title: '',
  click_statis: 0,
  share_statis: 0,
}
const blankWords = { id: 0, content: '' }

export type PartnerPoster = typeof blankPoster
/** What goes with a poster. */
export type PosterWords = typeof blankWords
export const partnerPosterFrom = (sent: unknown): PartnerPoster => recordLike(blankPoster, sent)
export const posterWordsFrom = (sent: unknown): PosterWords => recordLike(blankWords, sent)

/** The poster and the words that were used last, as the phone keeps them; ids of 0 for none. */
export const lastUsedFrom = (kept: unknown) => recordLike({ poster: { id: 0, url: '' }, words: blankWords }, kept)

/** A row that the phone has kept, as the server has it by now; one that it has no more stays as it was. */
export const nowIn = <Row extends { id: number }>(rows: Row[], kept: Row): Row =>
  rows.find(({ id }) => id === kept.id) ?? kept

/** One row stands at this place, and nowhere else; one without id changes nothing. */
export function placed<Row extends { id: number }>(rows: Row[], row: Row, place: number): Row[] {
  return row.id === 0 ? rows : rows.filter(({ id }) => id !== row.id).toSpliced(place, 0, row)
}
