import { fail, ok, paged, type Area } from '../calls'
import type { Fields } from '../fields'
import { videoTexts } from '../materials'
import { DAY } from '../sample'
import { defineState } from '../state'
import type { World } from '../world'
import { countEvents, trackingOf } from './shop/tracking'

const categories = [...new Set(videoTexts.map(({ category }) => category))].map((name, index) => ({
  id: index + 1,
  name,
}))

interface Video {
  id: number
  category_id: number
  title: string
  cover_image: string
  file_path: string
  content: string
  view_num: number
  share_num: number
  create_time: number
  update_time: number
}

/** The platform's videos for stores, newest first. */
export const videosOf = defineState((world): Video[] =>
  videoTexts.map(({ file, category, title, line }, index) => ({
    id: 8001 + index,
    category_id: categories.find(({ name }) => name === category)?.id ?? 0,
    title,
    cover_image: `/static/sample/films/${file}.svg`,
    file_path: `/static/sample/films/${file}.mp4`,
    content: `${title}：${line.replaceAll(' ', '，')}。看完还有不清楚的，直接问我。&#128663;`,
    view_num: 320 + ((index * 271) % 800),
    share_num: 20 + ((index * 37) % 90),
    create_time: world.now() - index * 2 * DAY,
    update_time: world.now() - index * 2 * DAY,
  })),
)

export const countedVideo = (world: World, video: Video) => ({
  ...video,
  view_num: video.view_num + countEvents(world, ['20141'], 'videoID', video.id),
  share_num: video.share_num + countEvents(world, ['20135', '20136'], 'videoID', video.id),
})

/** Number of videos that an account may save. */
const MAX_DOWNLOADS = 5

export const calls: Area = (app, world) => {
  const videos = () => videosOf(world).map((video) => countedVideo(world, video))
  const requestedVideo = (query: Fields) => videos().find(({ id }) => id === query.number('videoID'))

  app.get('materialLibrary/videoCategoryList', () => ok(categories))

  app.get('materialLibrary/videoList', ({ query }) => {
    const rows = videos().filter(({ category_id }) => category_id === query.number('categoryID'))
    if (query.number('sort') === 2) rows.sort((a, b) => b.view_num - a.view_num)
    return ok(paged(rows, query))
  })

  app.get('materialLibrary/videoInfo', ({ query }) => {
    const video = requestedVideo(query)
    return video ? ok(video) : fail('视频不存在或已下架')
  })

  app.get('materialLibrary/relevantVideoList', ({ query }) => {
    const video = requestedVideo(query)
    const alike = videos().filter(({ id, category_id }) => category_id === video?.category_id && id !== video.id)
    return ok({ data: alike, total: alike.length })
  })

  app.get('materialLibrary/canDownloadVideo', ({ account }) => {
    const saved = trackingOf(world).traces.filter(
      (trace) => trace.account_id === account.id && trace.eventID === '20134',
    )
    return saved.length < MAX_DOWNLOADS ? ok() : fail('下载次数已用完')
  })
}
