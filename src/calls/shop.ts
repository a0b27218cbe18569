import { noticeOf } from '@/model/contacts'
import { haibaoOf } from '@/model/library'
import { recordLike } from '@/model/rows'
import { shopDetailOf } from '@/model/shopDetail'
import { blankShownBrand, blankShownCar } from '@/model/showcase'
import { blankNearbyStore } from '@/model/store'
import type { StoreProfile } from '@/model/storeProfile'
import { blankSigns } from '@/model/tool'
import { blankAlipay } from '@/model/wallet'
import { allAt, get, post, put, read, readAnyCode, readOne, rowsAt, set, type Query } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** Public profile of any store. */
export const shopDetail = (shopID: number | string | undefined) =>
  readOne(shopDetailOf, get('shop/shopDetail', { shopID }))

export const officialAccountCode = () =>
  readOne((sent) => recordLike({ url: '' }, sent).url, get('shop/officialAccountQrcode'))

/** Data for a store's page: popular brands, new cars and adverts. */
export const shownBrands = () => allAt((sent) => recordLike(blankShownBrand, sent), 'shop/hotBrand')
export const shownNewCars = () =>
  rowsAt((sent) => recordLike(blankShownCar, sent), 'shop/newCarRecommend', { page: 1, limit: 20 })
export const newCarAdverts = () =>
  allAt((sent) => recordLike({ img_path: '' }, sent), 'shop/carousel', { name: 'newCarAd' })

export const changeStore = (profile: StoreProfile) => put('shop/updateStore', profile)

interface Complaint {
  source: string | undefined
  complaintUserID: number | string | undefined
  complaintUserType: number | string
  content: string
  /** Further details, if the complaint isn't just about a person. */
  param: { subAccountID?: string; carID?: string }
}
export const complain = (complaint: Complaint) => post('shop/complaint', complaint)

/** The Alipay account that receives the store's money. */
export const boundAlipay = () => read((sent) => recordLike(blankAlipay, sent), get('shop/alipayInfo'))
/** Linking takes a code sent to the account's phone, then the authorization by the Alipay app. */
export const sendAlipayCode = (phone: string) => post('shop/verifyPhoneSms', { phone })
export const checkAlipayCode = (proof: { phone: string; code: string }) => set('shop/verifyPhone', proof)
export const alipayAuthorisation = () =>
  read((sent) => recordLike({ authInfoStr: '' }, sent).authInfoStr, get('shop/alipayAuthInfoStr'))
export const bindAlipay = (authCode: string) => post('shop/bindAlipay', { authCode })
export const unbindAlipay = () => set('shop/alipayUnbound')

/** Whether neglected records return to the pool automatically. On by default. */
export const poolRecycling = (key: string) =>
  read((sent) => !isRecord(sent) || Number(sent.setting_value) === 1, get('shop/getShopSetting', { key }))
export const switchPoolRecycling = (key: string, on: boolean) =>
  set('shop/shopSetting', { key, value: on ? 1 : 0 }, { query: { key } })

export const nearbyStores = (query: Query) =>
  rowsAt((sent) => recordLike(blankNearbyStore, sent), 'shop/nearbyShop', query)

/** Marks for something new: in quotes, and in orders as buyer and as seller. */
type Sign = 'myPage_xunche_offer' | 'myPage_xunche_carOrder' | 'myPage_resource_carOrder'

export const clearSign = (type: Sign) => set('shop/cleanUnreadSign', { type }, { quiet: true })

/** Marks all system notices as read, or those of one type. */
export const readNotices = () => put('shop/readMessage')
export const readNoticesOf = (msgType: unknown) => put('shop/readMessage', { msgType }, { quiet: true })

/** System notices of one type. */
export const notices = (query: { msgType: unknown; page: number; limit: number }) =>
  rowsAt(noticeOf, 'shop/getMessageList', query)

/** Whether the lists on the "mine" page have changed since they were last opened. */
export const ownSigns = () => readAnyCode((sent) => recordLike(blankSigns, sent), 'shop/myPage')

/** Rates a partner with one to five stars. */
export const ratePartner = (userID: number, commentScore: number) =>
  post('shop/evaluationPartner', { userID, commentScore, param: '' })

/** Posters of the platform's library, by category. Sorted by date (1) or views (2). */
export const libraryPosters = (query: Query) => rowsAt(haibaoOf, 'shop/posterList', query)
export const posterCode = () =>
  read((sent) => recordLike({ qrcode_path: '' }, sent).qrcode_path, get('shop/getPosterQrcode'))
