import { recordLike } from './rows'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A recruiting poster for partners was selected. */
    receivePoster: PartnerPoster
  }
}

const blankPoster = {
  id: 0,
  /** URL of the picture. */
  url: '',
  title: '',
  click_statis: 0,
  share_statis: 0,
}
const blankText = { id: 0, content: '' }

export type PartnerPoster = typeof blankPoster
/** Text to share with a poster. */
export type PosterText = typeof blankText
export const partnerPosterFrom = (sent: unknown): PartnerPoster => recordLike(blankPoster, sent)
export const posterTextFrom = (sent: unknown): PosterText => recordLike(blankText, sent)

/** The last used poster and text, from storage; id 0 for none. */
export const lastUsedFrom = (kept: unknown) => recordLike({ poster: { id: 0, url: '' }, words: blankText }, kept)

/** The current version of a stored row, or the stored one if it no longer exists. */
export const currentVersion = <Row extends { id: number }>(rows: Row[], kept: Row): Row =>
  rows.find(({ id }) => id === kept.id) ?? kept

/** Moves a row to an index, or inserts it there. Rows with id 0 are ignored. */
export function withRowAt<Row extends { id: number }>(rows: Row[], row: Row, index: number): Row[] {
  return row.id === 0 ? rows : rows.filter(({ id }) => id !== row.id).toSpliced(index, 0, row)
}
