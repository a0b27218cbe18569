/** Pages of the app to which more than one area leads. */
export const orderPage = (orderID: number) => `/pages/management/orderDetail/orderDetail?orderID=${orderID}`

export const tradePage = {
  buyer: (orderID: number) => `/pages/client/buyDanbaobusinessDetail/buyDanbaobusinessDetail?orderID=${orderID}`,
  seller: (orderID: number) => `/pages/client/sellDanbaobusiness/sellDanbaobusiness?orderID=${orderID}`,
}
