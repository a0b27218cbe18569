import { markRaw, reactive, type Component } from 'vue'
import { openLayer } from './layers'
import { livePages } from './navigator'

/** A window that covers its whole host page, including the bars. It is opened by its id. */
export interface OverlayWindow {
  view: Component
  /** The window is ready, but hidden, as long as this page, or one of these, is open. */
  host: string | string[]
  dock: 'left' | 'bottom'
  mask: string
}

interface OverlayState extends OverlayWindow {
  id: string
  shown: boolean
  animation: string
  duration: number
}

export const overlays = reactive(new Map<string, OverlayState>())
const layers = new Map<string, () => void>()

export function setOverlays(windows: Record<string, OverlayWindow>) {
  for (const [id, overlay] of Object.entries(windows)) {
    overlays.set(id, { ...overlay, view: markRaw(overlay.view), id, shown: false, animation: 'none', duration: 0 })
  }
}

const hostsOf = ({ host }: OverlayWindow) => livePages.value.filter(({ route }) => [host].flat().includes(route))

/** Whether a host page is open, so that the window is rendered. */
export const isRendered = (overlay: OverlayWindow) => hostsOf(overlay).length > 0

/** Whether a host page is visible: the window never covers other pages. */
export const isHostVisible = (overlay: OverlayWindow) => hostsOf(overlay).some(({ visible }) => visible.value)

export function showOverlay(id: string, animation = 'none', duration = 0) {
  const overlay = overlays.get(id)
  if (!overlay || overlay.shown || !isHostVisible(overlay)) return
  Object.assign(overlay, { shown: true, animation, duration })
  layers.set(
    id,
    openLayer(() => hideOverlay(id)),
  )
}

export function hideOverlay(id: string) {
  const overlay = overlays.get(id)
  if (overlay) overlay.shown = false
  layers.get(id)?.()
  layers.delete(id)
}

export const isOverlayShown = (id: string) => overlays.get(id)?.shown === true
