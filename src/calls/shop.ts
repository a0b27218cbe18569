import { recordLike } from '@/model/rows'
import { blankAlipay } from '@/model/wallet'
import { get, post, put, read } from '@/utils/call'

export const changeStore = (profile: object) => put('shop/updateStore', profile)

export const complain = (complaint: object) => post('shop/complaint', complaint)

/** The Alipay account that the store's money goes to. */
export const boundAlipay = () => read((sent) => recordLike(blankAlipay, sent), get('shop/alipayInfo'))
export const unbindAlipay = () => post('shop/alipayUnbound')
