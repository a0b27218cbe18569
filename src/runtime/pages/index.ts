export {
  beforeUnload,
  trackForm,
  useRestoredForm,
  persistState,
  refill,
  setOwner,
  useRestored,
  type Typed,
} from './persistence'
export { usePage, type Page } from './page'
export { DOUBLE_TAP, throttle } from './last-tap'
export {
  setAppVisible,
  currentRoute,
  goBack,
  livePages,
  openPage,
  pageStack,
  pressBack,
  pushPage,
  relaunch,
  reopen,
  replacePage,
  setHome,
  startHistory,
  switchTab,
  topPage,
} from './navigator'
export { addressedPage } from './history'
export { openLayer } from './layers'
export { setRoutes, type RouteRecord, type WindowSettings } from './routes'
export * from './tabBar'
export { preloadView } from './views'
export { hideOverlay, isOverlayShown, setOverlays, showOverlay } from './overlays'
