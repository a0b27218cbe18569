import { defineStore } from 'pinia'
import { ref, shallowRef, type ShallowRef } from 'vue'
import { blankAdvert, type Advert } from '@/model/advert'
import type { ChatTarget } from '@/model/chat'
import { blankPost, foldPosts, HOME_FOLDS_AT, type Post } from '@/model/post'
import { recordLike, rowsLike } from '@/model/rows'
import { blankFindCar, blankSource, blankSourceCounts, type FindCar, type Source } from '@/model/source'
import { storage } from '@/runtime/device'
import { pushPage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { ok } from '@/utils/answer'
import { openMiniProgram } from '@/utils/miniProgram'
import { isRecord } from '@/utils/record'
import { request } from '@/utils/request'
import { jumpToPage } from '@/utils/url'
import { encode } from '@/utils/url/codec'

const DAY = 86400

const blankHotBrand = { brand: { id: 0, name: '', logo_image: '' } }

export type HotBrand = typeof blankHotBrand

/** The carousel shows pictures by names of its own. */
export type Banner = Advert & { image: string; title: string }

const get = (url: string) => request({ url: `/apishop/${url}`, method: 'GET' })

/** The rows of a paged answer, whatever its code; nothing when it has none. */
async function rowsAt<Row extends object>(blank: Row, url: string): Promise<Row[] | undefined> {
  const answer = await get(url)
  const rows = isRecord(answer?.data) ? answer.data.data : undefined
  return Array.isArray(rows) ? rowsLike(blank, rows) : undefined
}

async function advertsAt(position: string): Promise<Advert[] | undefined> {
  const answer = await get(`carousel?name=${position}`)
  return ok(answer) ? rowsLike(blankAdvert, answer.data) : undefined
}

async function postsAt(page: number): Promise<Post[] | undefined> {
  const posts = await rowsAt(blankPost, `business/getBusinessList?page=${page}&limit=10`)
  return posts && foldPosts(posts, HOME_FOLDS_AT)
}

/** What the market offers today, and what several feeds do with it. */
export const useHome = defineStore('home', () => {
  const bannerList = shallowRef<Banner[]>([])
  const xuncheList = shallowRef<FindCar[]>([])
  const carsSourceNumObj = shallowRef(blankSourceCounts)
  const recommendCarSource = shallowRef<Source[]>([])
  const tehuiCarSource = shallowRef<Source[]>([])
  const resourceList = shallowRef<Source[]>([])
  const minePageAD = shallowRef<Advert[]>([])
  const jinriPinPaiList = shallowRef<HotBrand[]>([])
  const homeHotPinpai = shallowRef(rowsLike(blankHotBrand, storage.get('home_hot_pinpai')))
  const peersMomentList = shallowRef<Post[]>([])
  const peersMomentPage = ref(1)

  /** What did not come leaves the list as it was. */
  const fill = async <Row>(list: ShallowRef<Row[]>, coming: Promise<Row[] | undefined>) => {
    list.value = (await coming) ?? list.value
  }

  async function getBannerList() {
    const adverts = await advertsAt('lunbotu_shop_cheyuan')
    if (adverts) bannerList.value = adverts.map((advert) => ({ ...advert, image: advert.img_path, title: advert.name }))
  }

  async function vuexApi_getCarsSourceNum() {
    const startTime = new Date().setHours(0, 0, 0, 0) / 1000
    const answer = await get(`resource/statistic?startTime=${startTime}&endTime=${startTime + DAY - 1}`)
    if (isRecord(answer?.data)) carsSourceNumObj.value = recordLike(blankSourceCounts, answer.data)
  }

  /** Kept for the next start, so that the brands are there at once. */
  async function getJinriPinpaiList() {
    const answer = await get('index/hotBrand')
    if (!ok(answer)) return
    jinriPinPaiList.value = homeHotPinpai.value = rowsLike(blankHotBrand, answer.data)
    storage.set('home_hot_pinpai', answer.data)
  }

  function vuexApi_getPeersMoment() {
    peersMomentPage.value = 1
    return fill(peersMomentList, postsAt(1))
  }

  async function vuexApi_getPeersMoment_more() {
    const more = await postsAt(++peersMomentPage.value)
    if (more) peersMomentList.value = [...peersMomentList.value, ...more]
  }

  /** Follows somebody. Gives the answer's code, which is 0 once it is done. */
  async function uploadAddFriend({ contacts_id, contacts_type }: ChatTarget) {
    showLoading({ title: '' })
    const data = { contacts_id, contacts_type }
    const answer = await request({ url: '/apishop/communication/addFriends', method: 'POST', data })
    hideLoading()
    return ok(answer) ? 0 : answer?.code
  }

  /** Opens what an advert links to, wherever in the app it stands. */
  function handleItemAD({ link, link_type }: Pick<Advert, 'link' | 'link_type'>) {
    if (!link || link === '#') return
    if (link_type === 1) void jumpToPage({ url: link, isCurrentProject: false })
    if (link_type === 2) pushPage(link).catch(() => {})
    if (link_type === 3) void openMiniProgram(`/pagesB/article/article?url=${encode(link)}`)
  }

  return {
    bannerList,
    xuncheList,
    carsSourceNumObj,
    recommendCarSource,
    tehuiCarSource,
    resourceList,
    minePageAD,
    jinriPinPaiList,
    homeHotPinpai,
    peersMomentList,
    peersMomentPage,
    getBannerList,
    getXuncheList: () => fill(xuncheList, rowsAt(blankFindCar, 'xunche?limit=5')),
    vuexApi_getCarsSourceNum,
    vuexApi_getRecommendCarSource: () =>
      fill(recommendCarSource, rowsAt(blankSource, 'resource/recommendList?isRecommend=1&page=1&limit=4')),
    getTehuiCarSource: () =>
      fill(tehuiCarSource, rowsAt(blankSource, 'resource/list?isPreferential=1&page=1&limit=10')),
    getResourceList: () => fill(resourceList, rowsAt(blankSource, 'resource/list?page=1&limit=5&isPreferential=0')),
    getMinePageAD: () => fill(minePageAD, advertsAt('user_center_advertising')),
    getJinriPinpaiList,
    vuexApi_getPeersMoment,
    vuexApi_getPeersMoment_more,
    uploadAddFriend,
    handleItemAD,
  }
})
