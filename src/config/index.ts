const env = import.meta.env

const origin = () => (typeof location === 'undefined' ? 'http://localhost' : location.origin)

/** Addresses and ids are set by the build. By default, the server is the one that served the app. */
const API_SERVER = env.VITE_API_SERVER || origin()

export const config = Object.freeze({
  API_SERVER,
  SOCKET_SWRVER: env.VITE_SOCKET_SERVER || `${API_SERVER.replace(/^http/, 'ws')}/wss`,
  API_XINSTALL: env.VITE_DEEP_LINK_SERVER || `${API_SERVER}/open`,
  XIAO_CHENG_XU_ID: env.VITE_MINI_PROGRAM_ID || 'mini-program',
  XIAO_CHENG_XU_SHARE_TYPE: 0,
  APP_VERSION: '2.5.6',
  COUNT_DOWN_TIME: 59,
  LOGO_URL: env.VITE_LOGO_URL || `${origin()}/static/logo.png`,
  /** Shown on the share card of a private seller's car. */
  SELL_CAR_PICTURE: env.VITE_SELL_CAR_PICTURE || `${origin()}/static/images/usedcar-banner.png`,
  /** Pictures of the sample activity. */
  ACTIVITY_COVER: env.VITE_ACTIVITY_COVER || `${origin()}/static/images/activity-cover.png`,
  ACTIVITY_DETAIL: env.VITE_ACTIVITY_DETAIL || `${origin()}/static/images/activity-detail.png`,
  /** Shown on the share card of a store's activity. */
  ACTIVITY_PICTURE: env.VITE_ACTIVITY_PICTURE || `${origin()}/client/image/static/shopActivityShare.jpg`,
  /** Background of the store's details on a poster. */
  POSTER_PANEL: env.VITE_POSTER_PANEL || `${origin()}/static/images/poster-panel.png`,
  STATIC_PATH: '',
  /** The app's own URL scheme, and the marks that identify links of the deep-link service. */
  APP_SCHEME: env.VITE_APP_SCHEME || 'mvrshopapp',
  DEEP_LINK_SCHEME: env.VITE_DEEP_LINK_SCHEME || 'mvrxinstall',
  DEEP_LINK_MARK: env.VITE_DEEP_LINK_MARK || 'dudovozozav',
  /** Articles of the platform, selected by `article_id`. */
  ARTICLE_URL: env.VITE_ARTICLE_URL || `${API_SERVER}/index/index/article`,
  /** WeChat enterprise with the customer-service chat. */
  CORP_ID: env.VITE_CORP_ID || 'corp',
  APPLE_MAPS_URL: env.VITE_APPLE_MAPS_URL || 'https://maps.apple.com/',
  /** The platform's manager for stores that want to join. */
  JOINING_PHONE: env.VITE_JOINING_PHONE || '400-000-0086',
  UPLOAD_CODE: env.VITE_UPLOAD_CODE || 'mvrup',
  ERROR_LOG_IN: ['production', 'development'],
})

export type Config = typeof config
