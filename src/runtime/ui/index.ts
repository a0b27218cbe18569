export * from './feedback'
export { usePaging, type Asked, type Listing, type Paging, type Rows } from './paging'
