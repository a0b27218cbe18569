/// <reference types="vite/client" />
interface ImportMetaEnv {
  readonly VITE_API_SERVER?: string
  readonly VITE_SOCKET_SERVER?: string
  readonly VITE_DEEP_LINK_SERVER?: string
  readonly VITE_MINI_PROGRAM_ID?: string
  readonly VITE_LOGO_URL?: string
  readonly VITE_SELL_CAR_PICTURE?: string
  readonly VITE_ACTIVITY_COVER?: string
  readonly VITE_ACTIVITY_DETAIL?: string
  readonly VITE_ACTIVITY_PICTURE?: string
  readonly VITE_POSTER_PANEL?: string
  readonly VITE_APP_SCHEME?: string
  readonly VITE_DEEP_LINK_SCHEME?: string
  readonly VITE_DEEP_LINK_MARK?: string
  readonly VITE_ARTICLE_URL?: string
  readonly VITE_CORP_ID?: string
  readonly VITE_JOINING_PHONE?: string
  readonly VITE_APPLE_MAPS_URL?: string
  readonly VITE_UPLOAD_CODE?: string
}

declare module 'icon:*' {
  import type { FunctionalComponent } from 'vue'
  const icon: FunctionalComponent
  export default icon
}
