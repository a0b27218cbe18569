export * from './feedback'
export { usePaging, type Asked, type Paging, type Rows } from './paging'
