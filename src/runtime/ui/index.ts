export { hideFootWhile } from './foot-loading'
export * from './feedback'
export { afterTap, CHANGED, isSecondTap } from './taps'
export { keyboardHeight } from './keyboard'
export { lazyView } from './lazy-view'
export { usePaging, type PageQuery, type Listing, type Paging, type Rows } from './paging'
export {
  areStale,
  dependenciesOf,
  refreshRecords,
  refreshStale,
  whenLoaded,
  refreshLists,
  tapTarget,
  waitUntil,
} from './page-data'
export { withBusyButton } from './busy-button'
export { useRecord, type Loaded } from './record'
export { vLongPress } from './long-press'
export { useSeconds, useToday } from './seconds'
export { useHeight, useWidth } from './width'
