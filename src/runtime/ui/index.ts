export * from './feedback'
export { keyboardHeight } from './keyboard'
export { usePaging, type Asked, type Listing, type Paging, type Rows } from './paging'
