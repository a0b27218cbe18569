import type { Component } from 'vue'

export interface TitleButton {
  /** Built-in buttons have a type, all others a text or a glyph of the icon font. */
  type?: 'share' | 'menu'
  text?: string
  fontSrc?: string
  fontSize?: string
  color?: string
  /** "0" hides the button. */
  width?: string
  float?: 'right' | 'left'
}

export interface WindowSettings {
  navigationBarTitleText?: string
  navigationStyle?: 'default' | 'custom'
  titleNView?: {
    type?: 'transparent'
    titleColor?: string
    backgroundColor?: string
    buttons?: TitleButton[]
    searchInput?: {
      placeholder: string
      autoFocus?: boolean
      backgroundColor?: string
      borderRadius?: string
      text?: string
    }
    backButton?: { background?: string; color?: string }
  }
  enablePullDownRefresh?: boolean
  transparentTitle?: 'auto'
  navigationBarBackgroundColor?: string
  navigationBarTextStyle?: 'white' | 'black'
  /** A short choice, shown as a sheet over the page that opened it. */
  isSheet?: boolean
  softinputMode?: 'adjustResize'
  subNVues?: string[]
}

export interface RouteRecord {
  path: string
  meta: { isTabBar?: true; isQuit?: true; isNVue?: true }
  window: WindowSettings
}

export type PageLoader = () => Promise<{ default: Component }>

const records = new Map<string, RouteRecord>()
const loaders = new Map<string, PageLoader>()
let entryPage = ''
let unbuilt: PageLoader | undefined

/** Called once, before the first page opens. */
export function setRoutes(options: {
  routes: readonly RouteRecord[]
  views: Record<string, PageLoader>
  entry: string
  missing: PageLoader
}) {
  records.clear()
  loaders.clear()
  for (const route of options.routes) records.set(route.path, route)
  for (const [path, loader] of Object.entries(options.views)) loaders.set(path, loader)
  entryPage = options.entry
  unbuilt = options.missing
}

export const routeOf = (path: string) => records.get(path)
export const isTab = (path: string) => records.get(path)?.meta.isTabBar === true
export const entryRoute = () => entryPage
export const loaderOf = (path: string) => loaders.get(path) ?? unbuilt
