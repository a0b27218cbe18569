import { noticeOf } from '@/model/contacts'
import { haibaoOf } from '@/model/library'
import { recordLike } from '@/model/rows'
import { blankNearbyStore } from '@/model/store'
import { shopDetailOf } from '@/model/shopDetail'
import { blankShownBrand, blankShownCar } from '@/model/showcase'
import type { StoreProfile } from '@/model/storeProfile'
import { blankSigns } from '@/model/tool'
import { blankAlipay } from '@/model/wallet'
import { isRecord } from '@/utils/record'
import { allAt, get, post, put, read, readAnyway, readOne, rowsAt, set, type Query } from '@/utils/call'

/** Any store as it shows itself. */
export const shopDetail = (shopID: number | string | undefined) =>
  readOne(shopDetailOf, get('shop/shopDetail', { shopID }))

/** The code of the platform's official account: the address of its picture. */
export const officialAccountCode = () =>
  readOne((sent) => recordLike({ url: '' }, sent).url, get('shop/officialAccountQrcode'))

/** What a store's page shows its customers: the brands that they ask for, its new cars, and the platform's advert. */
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
  /** What it is about, where that is more than a person. */
  param: { subAccountID?: string; carID?: string }
}
export const complain = (complaint: Complaint) => post('shop/complaint', complaint)

/** The Alipay account that the store's money goes to. */
export const boundAlipay = () => read((sent) => recordLike(blankAlipay, sent), get('shop/alipayInfo'))
/** Binding takes a code from the account's phone, then what the Alipay app says. */
export const sendAlipayCode = (phone: string) => post('shop/verifyPhoneSms', { phone })
export const checkAlipayCode = (proof: { phone: string; code: string }) => set('shop/verifyPhone', proof)
export const alipayAuthorisation = () =>
  read((sent) => recordLike({ authInfoStr: '' }, sent).authInfoStr, get('shop/alipayAuthInfoStr'))
export const bindAlipay = (authCode: string) => post('shop/bindAlipay', { authCode })
export const unbindAlipay = () => set('shop/alipayUnbound')

/** Whether records that nobody follows go back to their pool by themselves; a store that never chose has it on. */
export const poolRecycling = (key: string) =>
  read((sent) => !isRecord(sent) || Number(sent.setting_value) === 1, get('shop/getShopSetting', { key }))
export const switchPoolRecycling = (key: string, on: boolean) =>
  set('shop/shopSetting', { key, value: on ? 1 : 0 }, { query: { key } })

/** Stores around a place, nearest first. */
export const nearbyStores = (query: Query) =>
  rowsAt((sent) => recordLike(blankNearbyStore, sent), 'shop/nearbyShop', query)

/** What an account has looked at: its quotes, the orders that it bought by and those that it sold by. */
type Sign = 'myPage_xunche_offer' | 'myPage_xunche_carOrder' | 'myPage_resource_carOrder'

export const clearSign = (type: Sign) => set('shop/cleanUnreadSign', { type })

/** Marks the platform's notices read, or those of one kind. */
export const readNotices = () => put('shop/readMessage')
export const readNoticesOf = (msgType: unknown) => put('shop/readMessage', { msgType })

/** What the platform has told this account, by kind. */
export const notices = (query: { msgType: unknown; page: number; limit: number }) =>
  rowsAt(noticeOf, 'shop/getMessageList', query)

/** What has changed in the lists behind one's own page since they were last opened. */
export const ownSigns = () => readAnyway((sent) => recordLike(blankSigns, sent), 'shop/myPage')

/** One to five stars for what a partner has done. */
export const ratePartner = (userID: number, commentScore: number) =>
  post('shop/evaluationPartner', { userID, commentScore, param: '' })

/** The platform's posters: those of one kind, newest (1) or most seen (2) first. */
export const libraryPosters = (query: Query) => rowsAt(haibaoOf, 'shop/posterList', query)
/** The code on the account's posters, as the address of a picture. */
export const posterCode = () =>
  read((sent) => recordLike({ qrcode_path: '' }, sent).qrcode_path, get('shop/getPosterQrcode'))
