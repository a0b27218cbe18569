/** What can be done with a poster, for its `<share-sheet>`; the last one keeps it on this phone. */
export const posterWays = [
  { name: '微信好友', icon: '/static/share-icon1.png', scene: 'WXSceneSession' },
  { name: '微信朋友圈', icon: '/static/share-icon2.png', scene: 'WXSceneTimeline' },
  { name: '保存海报', icon: '/static/share-icon3.png', scene: undefined },
] as const
export type PosterWay = (typeof posterWays)[number]
