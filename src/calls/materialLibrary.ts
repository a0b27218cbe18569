import { materialVideoOf } from '@/model/library'
import { recordLike } from '@/model/rows'
import { blankCategory } from '@/model/settings'
import { allAt, get, readOne, rowsAt, type Query } from '@/utils/call'

/** Videos for posts to customers. */
export const videoCategories = () =>
  allAt((sent) => recordLike(blankCategory, sent), 'materialLibrary/videoCategoryList')
export const libraryVideos = (query: Query) => rowsAt(materialVideoOf, 'materialLibrary/videoList', query)
export const libraryVideo = (videoID: string) => readOne(materialVideoOf, get('materialLibrary/videoInfo', { videoID }))
export const relatedVideos = (videoID: string) =>
  rowsAt(materialVideoOf, 'materialLibrary/relevantVideoList', { videoID })
/** Refused if the account has used up its downloads. */
export const mayDownloadVideo = () => get('materialLibrary/canDownloadVideo')
