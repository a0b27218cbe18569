import { quoteOf } from '@/model/quote'
import { get, post, readOne, remove, rowsAt, type Query } from '@/utils/call'

export const saveQuote = (quote: { type: number; carxing_id: number | string } & Record<string, unknown>) =>
  post('calc_offer', quote)
export const quotes = (query: Query) => rowsAt(quoteOf, 'calc_offer', query)
export const quote = (id: string) => readOne(quoteOf, get('calc_offer/detail', { id }))
export const deleteQuote = (id: number) => remove('calc_offer', { id })
