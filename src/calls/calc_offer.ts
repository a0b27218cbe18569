import { quoteOf } from '@/model/quote'
import { get, post, readOne, remove, rowsAt } from '@/utils/call'

export const saveQuote = (quote: object) => post('calc_offer', quote)
export const quotes = (query: object) => rowsAt(quoteOf, 'calc_offer', query)
export const quote = (id: string) => readOne(quoteOf, get('calc_offer/detail', { id }))
export const deleteQuote = (id: number) => remove('calc_offer', { id })
