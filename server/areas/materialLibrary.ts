import { ok, paged, refuse, type Area } from '../calls'
import type { Fields } from '../fields'
import { filmWords } from '../materials'
import { part } from '../part'
import { DAY } from '../sample'
import type { World } from '../world'
import { timesTold, toldOf } from './shop/told'

const categories = [...new Set(filmWords.map(({ category }) => category))].map((name, index) => ({
  id: index + 1,
  name,
}))

interface Film {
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
export const filmsOf = part((world): Film[] =>
  filmWords.map(({ file, category, title, line }, index) => ({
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

export const countedFilm = (world: World, film: Film) => ({
  ...film,
  view_num: film.view_num + timesTold(world, ['20141'], 'videoID', film.id),
  share_num: film.share_num + timesTold(world, ['20135', '20136'], 'videoID', film.id),
})

/** Number of videos that an account may save. */
const DOWNLOADS = 5

export const calls: Area = (app, world) => {
  const films = () => filmsOf(world).map((film) => countedFilm(world, film))
  const asked = (query: Fields) => films().find(({ id }) => id === query.number('videoID'))

  app.get('materialLibrary/videoCategoryList', () => ok(categories))

  app.get('materialLibrary/videoList', ({ query }) => {
    const rows = films().filter(({ category_id }) => category_id === query.number('categoryID'))
    if (query.number('sort') === 2) rows.sort((a, b) => b.view_num - a.view_num)
    return ok(paged(rows, query))
  })

  app.get('materialLibrary/videoInfo', ({ query }) => {
    const film = asked(query)
    return film ? ok(film) : refuse('视频不存在或已下架')
  })

  app.get('materialLibrary/relevantVideoList', ({ query }) => {
    const film = asked(query)
    const alike = films().filter(({ id, category_id }) => category_id === film?.category_id && id !== film.id)
    return ok({ data: alike, total: alike.length })
  })

  app.get('materialLibrary/canDownloadVideo', ({ account }) => {
    const saved = toldOf(world).traces.filter((trace) => trace.account_id === account.id && trace.eventID === '20134')
    return saved.length < DOWNLOADS ? ok() : refuse('下载次数已用完')
  })
}
