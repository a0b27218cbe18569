import { defineStore } from 'pinia'
import { ref, shallowRef, type ShallowRef } from 'vue'
import { somePosts } from '@/calls/business'
import { adverts } from '@/calls/carousel'
import { follow } from '@/calls/communication'
import { hotBrands } from '@/calls/index'
import { recommendedSources, someSources, sourceCounts } from '@/calls/resource'
import { someWantedCars } from '@/calls/xunche'
import type { Advert } from '@/model/advert'
import { blankHotBrand, type HotBrand } from '@/model/brand'
import type { ChatTarget } from '@/model/chat'
import { foldPosts, HOME_FOLD, type Post } from '@/model/post'
import { rowsLike } from '@/model/rows'
import { blankSourceCounts, type Source } from '@/model/source'
import type { WantedCar } from '@/model/wantedCar'
import { dataOf, type Answer } from '@/runtime/answer'
import { storage } from '@/runtime/device'
import { pushPage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { openMiniProgram } from '@/utils/miniProgram'
import { jumpToPage } from '@/utils/url'
import { encode } from '@/utils/url/codec'

const DAY = 86400

/** An advert with the field names of the carousel. */
export type Banner = Advert & { image: string; title: string }
const bannerOf = (advert: Advert): Banner => ({ ...advert, image: advert.img_path, title: advert.name })

const postsAt = async (page: number) => {
  const answer = await somePosts({ page, limit: 10 })
  return 'data' in answer ? { data: foldPosts(answer.data, HOME_FOLD) } : answer
}

const banners = async () => {
  const answer = await adverts('lunbotu_shop_cheyuan')
  return 'data' in answer ? { data: answer.data.map(bannerOf) } : answer
}

/** Data of the home page, and actions that several feeds share. */
export const useHome = defineStore('home', () => {
  const bannerList = shallowRef<Banner[]>([])
  const xuncheList = shallowRef<WantedCar[]>([])
  const carsSourceNumObj = shallowRef(blankSourceCounts)
  const recommendCarSource = shallowRef<Source[]>([])
  const tehuiCarSource = shallowRef<Source[]>([])
  const resourceList = shallowRef<Source[]>([])
  const minePageAD = shallowRef<Advert[]>([])
  const jinriPinPaiList = shallowRef<HotBrand[]>([])
  const homeHotPinpai = shallowRef(rowsLike(blankHotBrand, storage.get('home_hot_pinpai')))
  const peersMomentList = shallowRef<Post[]>([])
  const peersMomentPage = ref(1)

  /** Keeps the old value if loading fails. Returns whether it succeeded. */
  async function fill<Of>(target: ShallowRef<Of>, response: Promise<Answer<Of>>): Promise<boolean> {
    const answer = await response
    if ('data' in answer) target.value = answer.data
    return 'data' in answer
  }

  function vuexApi_getCarsSourceNum() {
    const startTime = new Date().setHours(0, 0, 0, 0) / 1000
    return fill(carsSourceNumObj, sourceCounts({ startTime, endTime: startTime + DAY - 1 }))
  }

  /** Stored, so that the brands show at once after the next start. */
  async function getJinriPinpaiList() {
    const answer = await hotBrands()
    if ('failed' in answer) return
    jinriPinPaiList.value = homeHotPinpai.value = answer.data
    storage.set('home_hot_pinpai', answer.data)
  }

  function vuexApi_getPeersMoment() {
    peersMomentPage.value = 1
    return fill(peersMomentList, postsAt(1))
  }

  async function vuexApi_getPeersMoment_more() {
    const more = dataOf(await postsAt(++peersMomentPage.value))
    if (more) peersMomentList.value = [...peersMomentList.value, ...more]
  }

  /** Follows a contact. Returns 0 on success. */
  async function uploadAddFriend(partner: ChatTarget) {
    showLoading({ title: '' })
    const answer = await follow(partner)
    hideLoading()
    return 'data' in answer ? 0 : undefined
  }

  /** Opens an advert's link: a web page, a page of the app or the mini program. */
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
    homeHotPinpai,
    getBannerList: () => fill(bannerList, banners()),
    getXuncheList: () => fill(xuncheList, someWantedCars({ limit: 5 })),
    vuexApi_getCarsSourceNum,
    vuexApi_getRecommendCarSource: () =>
      fill(recommendCarSource, recommendedSources({ isRecommend: 1, page: 1, limit: 4 })),
    getTehuiCarSource: () => fill(tehuiCarSource, someSources({ isPreferential: 1, page: 1, limit: 10 })),
    getResourceList: () => fill(resourceList, someSources({ page: 1, limit: 5, isPreferential: 0 })),
    getJinriPinpaiList,
    handleItemAD,
    // No page of the app uses these: their names are kept for other programs.
    minePageAD,
    jinriPinPaiList,
    peersMomentList,
    peersMomentPage,
    getMinePageAD: () => fill(minePageAD, adverts('user_center_advertising')),
    vuexApi_getPeersMoment,
    vuexApi_getPeersMoment_more,
    uploadAddFriend,
  }
})
