import type { Price } from '@/model/price'
import { recordLike } from '@/model/rows'
import { ownQuoteOf } from '@/model/wantedCar'
import { post, read, rowsAt, set, type Query } from '@/utils/call'

export const ownQuotes = (query: Query) => rowsAt(ownQuoteOf, 'xuncheOffer', query)

export const quote = (id: string, form: { offer_price: Price } & Record<string, unknown>) =>
  read((sent) => recordLike({ id: 0 }, sent), post('xuncheOffer', form, { query: { id } }))

/** Also publishes the quoted car as an offer, in the background. */
export const offerQuoted = (xuncheID: string, xuncheOfferID: number) =>
  post('xuncheOffer/syncResouce', { xuncheID, xuncheOfferID }, { quiet: true })

export const endQuote = (id: number) => set('xuncheOffer/expire', { id })
