import { blankCardFigures, blankCardVisit } from '@/model/card'
import { recordLike } from '@/model/rows'
import { get, read, rowsAt, type Query } from '@/utils/call'

/** QR code that opens the business card for customers. */
export const cardCode = () => read((sent) => recordLike({ url: '' }, sent).url, get('card/getCardQrcode'))

export const cardFigures = () => read((sent) => recordLike(blankCardFigures, sent), get('card/statistic'))

export const cardVisits = (query: Query) =>
  rowsAt((sent) => recordLike(blankCardVisit, sent), 'card/cardVisitLog', query)
