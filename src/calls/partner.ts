import { partnerFrom, type partnerNotes, type Partner } from '@/model/partner'
import { partnerPosterFrom, posterTextFrom } from '@/model/partnerPoster'
import { recordLike } from '@/model/rows'
import type { PageQuery, Rows } from '@/runtime/ui'
import { allAt, get, post, read, readOne, readRows, set } from '@/utils/call'
import { getCycleTimestamp } from '@/utils/date/stamps'

export const partner = (id: number | string) => readOne(partnerFrom, get('partner/info', { id }))

export const partnerGrades = () => allAt((sent) => recordLike({ id: 0, name: '' }, sent), 'partner/levelList')

interface Wanted {
  keyword: string
  /** By number of referred customers: 2 ascending, 1 descending. */
  sort: number | ''
  levelID: number | ''
  /** Only partners of the last so many days; 0 for all. */
  days: number | ''
}

const lastDays = (days: number) => [days, 0].map((ago) => getCycleTimestamp('', ago, 10)).join()

/** The account's own partners. `below`: number of its subordinates' partners. */
export async function ownPartners({
  days,
  levelID,
  ...query
}: Wanted & PageQuery): Promise<Rows<Partner> & { below?: number }> {
  const search = { becomeTime: days ? lastDays(days) : '', levelID: levelID || 0 }
  const sent = post('partner/list', { ...query, order: 'clue', search })
  const [answer, rows] = [await sent, await readRows(partnerFrom, sent)]
  return 'data' in answer ? { ...rows, below: recordLike({ sub_total: 0 }, answer.data).sub_total } : rows
}

export const partnersOf = (query: PageQuery & { subordinateID: number; keyword: string }) =>
  readRows(partnerFrom, post('partner/subordinateList', { ...query, search: {} }))

type Notes = ReturnType<typeof partnerNotes>
export const editPartner = (id: number | string, { wechat_num, honorific_title, ...notes }: Notes) =>
  set('partner/editPartner', { id, wechatNum: wechat_num, honorificTitle: honorific_title, ...notes })

/** Posters for recruiting partners, texts to share with them, and the account's QR code. */
export const partnerPosters = () => allAt(partnerPosterFrom, 'partner/posterList')
export const posterTexts = () => allAt(posterTextFrom, 'partner/copywritingList')
export const partnerCode = () =>
  read((sent) => recordLike({ qrcode_path: '' }, sent).qrcode_path, get('partner/sharePostQrcode'))
