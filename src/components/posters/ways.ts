/** Options for a poster's `<share-sheet>`. Without `scene`, it is saved on the phone. */
export const posterWays = [
  { name: '微信好友', icon: '/static/share-icon1.png', scene: 'WXSceneSession' },
  { name: '微信朋友圈', icon: '/static/share-icon2.png', scene: 'WXSceneTimeline' },
  { name: '保存海报', icon: '/static/share-icon3.png', scene: undefined },
] as const
export type PosterWay = (typeof posterWays)[number]

/** Options to share a car or an article, for its `<share-sheet>`. */
export const shareWays = [
  { name: '分享微信好友', icon: '/static/share/vx.png', scene: 'WXSceneSession' },
  { name: '分享朋友圈', icon: '/static/share/pyq.png', scene: 'WXSceneTimeline' },
] as const
export type ShareWay = (typeof shareWays)[number]
