import { recordLike } from './rows'

const blankHaibao = {
  id: 0,
  name: '',
  image: '',
  /** Text shared with the poster. */
  content: '',
  category: { id: 0 },
  createtime: 0,
  click_num: 0,
  share_num: 0,
}

const blankMaterialVideo = {
  id: 0,
  title: '',
  cover_image: '',
  file_path: '',
  /** Text shared with the video. */
  content: '',
  view_num: 0,
  share_num: 0,
  create_time: 0,
  /** Publication date; missing in lists. */
  update_time: 0,
}

/** A poster from the platform's library, which stores share under their own name. */
export type Haibao = typeof blankHaibao
/** A video from the platform's library. */
export type MaterialVideo = typeof blankMaterialVideo

export const haibaoOf = (sent: unknown): Haibao => recordLike(blankHaibao, sent)
export const materialVideoOf = (sent: unknown): MaterialVideo => recordLike(blankMaterialVideo, sent)

/** Props of a `<material-tile>`. */
export const posterTile = ({ image, name, click_num, share_num }: Haibao) => ({
  picture: image,
  name,
  views: click_num,
  shares: share_num,
})
export const videoTile = ({ cover_image, title, view_num, share_num }: MaterialVideo) => ({
  picture: cover_image,
  name: title,
  views: view_num,
  shares: share_num,
  video: true,
})

const THREE_DAYS = 259_200
export const isNew = (published: number, now: number) => published >= now - THREE_DAYS

declare module '@/runtime/bus' {
  interface BusEvents {
    /** Selected in the library for a post to customers, which opens it with `from=kehuquan`. */
    selSucaikuImg: Haibao
    selSucaikuVideo: MaterialVideo
  }
}
