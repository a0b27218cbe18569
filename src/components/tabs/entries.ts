/** A link on the user's own page, with its icon. */
export interface Entry {
  name: string
  url: string
  img: string
  width: string
  height: string
  unread?: { num: number; type: string }
}

const entry = (name: string, url: string, icon: string, width: number, height: number): Entry => ({
  name,
  url,
  img: `/static/mine-icon${icon}.png`,
  width: `${width}rpx`,
  height: `${height}rpx`,
})

const FIND_CAR = '/pages/client/findCar/findCar'

/** Links for cars that a provider is looking for. `waiting` is the URL query for those without a quote. */
export const wantedCars = (waiting = '') => [
  entry('收到报价', `${FIND_CAR}?current=1`, '_findCar_x', 47, 45),
  entry('待报价', FIND_CAR + waiting, '_findCarTime_x', 45, 45),
  entry('买车订单', '/pages/client/buyCarOrder/buyCarOrder', '_trade_x', 45, 45),
]

/** Links for cars that a provider has on offer. */
export const ownCars = [
  entry('我的资源', '/pages/client/carZiyuan/carZiyuan', '_source_x', 44, 44),
  entry('我的报价', '/pages/client/myBaojia/myBaojia', '_price_x', 40, 45),
  entry('车商订单', '/pages/client/sellCarOrder/sellCarOrder', '_order_x', 46, 46),
]

/** Links for a dealer's business with other dealers. */
export const dealings = [
  entry('我的寻车', FIND_CAR, '_findCar2', 51, 45),
  entry('担保交易', '/pages/client/buyCarOrder/buyCarOrder', '_trade2', 45, 45),
  entry('我的二手车', '/pages/mine/myUsedcar/myUsedcar', '_usedcar2', 46, 46),
  entry('同行预约', '/pages/mine/bookLookcar/bookLookcar', '_appointment2', 45, 43),
]

/** The list at the end of the page. 门店联营 opens a sheet instead of a page. */
export const functions = {
  staff: entry('员工管理', '/pages/shop/staffManagement/staffManagement', '-f6_x', 33, 28),
  school: entry('车商学院', '/pages/client/school/school', '_f6_x', 33, 24),
  joint: entry('门店联营', '', '_f1_x', 33, 31),
  favourites: entry('我的收藏', '/pages/mine/collect/collect', '_f3_x', 33, 30),
  shipping: entry('物流运输', '/pages/client/wuliu/wuliu', '_f4_x', 33, 24),
  feedback: entry('意见反馈', '/pages/mine/feedback/feedback', '_f5_x', 33, 32),
}
