import { ordersOf } from '../../../../server/areas/guarantee/orders'
import { sourcesOnSale } from '../../../../server/areas/resource/sources'
import type { Dealer } from '../dealer'
import { retryUntilDone } from '../retry'
import { answerSheet, type Action } from './action'

async function tick({ screen, tap }: Dealer) {
  const box = screen.locator('.page:not(.hidden) [role=checkbox]').first()
  if ((await box.getAttribute('aria-checked', { timeout: 1000 }).catch(() => '')) !== 'true')
    await tap(/同意/, { ms: 2000 })
}

/** Buys a car of the other dealer in a guaranteed trade. */
const trade: Action = async (dealer, partner) => {
  const { shop_id } = dealer.account
  const source = sourcesOnSale(dealer.world).find((one) => one.shop_id === partner.account.shop_id)
  if (!dealer.isBoss() || !source || partner.account.shop_id === shop_id) return
  const form = '/pages/client/buyDanbaobusiness/buyDanbaobusiness'
  const paid = () =>
    ordersOf(dealer.world).filter(({ buyer_shop_id, is_pay }) => buyer_shop_id === shop_id && is_pay === '1').length
  const before = paid()
  await dealer.go(`${form}?resource_id=${source.id}`)
  const check = await retryUntilDone(dealer, {
    name: `trade of source ${source.id}`,
    success: /成功发起/,
    staysOnPage: true,
    count: () => paid() - before,
    async press() {
      if ((await dealer.route()) !== form || !(await dealer.sees('发起合同并支付定金', 9000))) return false
      await tick(dealer)
      if (!(await dealer.tap('发起合同并支付定金'))) return false
      await answerSheet(dealer, '微信支付')
      await answerSheet(dealer, dealer.random() < 0.8 ? '成功' : '取消')
      return true
    },
  })
  await check()
  await dealer.tap(/^(确定|确认)$/, { ms: 1500 })
}

/** Signs a paid trade as its seller, or confirms the pick-up of a signed one as its buyer. */
const sign: Action = async (dealer) => {
  const { shop_id } = dealer.account
  const paid = ordersOf(dealer.world).filter(({ is_pay }) => is_pay === '1')
  const sells = paid.find((one) => one.seller_shop_id === shop_id && one.status === '1')
  const buys = paid.find((one) => one.buyer_shop_id === shop_id && one.status === '2')
  const order = dealer.random() < 0.5 ? (sells ?? buys) : (buys ?? sells)
  if (!dealer.isBoss() || !order) return
  const [name, page] =
    order === sells
      ? ['确认签约', 'sellDanbaobusiness/sellDanbaobusiness']
      : ['确认提车', 'buyDanbaobusinessDetail/buyDanbaobusinessDetail']
  await dealer.go(`/pages/client/${page}?orderID=${order.id}`)
  const { status } = order
  return retryUntilDone(dealer, {
    name: `${name} of trade ${order.id}`,
    success: /成功|服务评价/,
    count: () => (order.status === status ? 0 : 1),
    async press() {
      if (!(await dealer.sees(name, 9000))) return false
      if (order === sells) await tick(dealer)
      return (await dealer.tap(name)) && dealer.tap(/^(确定|确认)$/)
    },
  })
}

export const trades = { trade, sign }
