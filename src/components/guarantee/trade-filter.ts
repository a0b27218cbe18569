import { choices, days, panel, picked, useFilter, textField } from '@/components/lists/filter/filter'
import { states, type Side } from '@/model/guarantee'
import { onChoice } from '@/runtime/bus'
import { daysText } from '@/utils/date/ranges'
import { jumpToPage } from '@/utils/url'

export function useTradeFilter(side: Side) {
  const asker = side === 'buyer' ? 'buyCarOrder' : 'sellCarOrder'
  const brands = () => jumpToPage({ url: '/pages/common/pinpai/pinpai', data: { jumpFrom: asker } })
  const filter = useFilter({
    pinpai_id: picked<number>('品牌', brands),
    status: choices('交易状态', states, { start: 0, columns: 3, again: 'unmarks' }),
    more: panel(
      '更多',
      {
        out_trade_no: textField('订单号', { digits: true }),
        createTime: days('订单时间', { apart: true, sent: daysText }),
        seller_shop_name: textField('卖方公司'),
        seller_name: textField('联系人'),
        seller_phone: textField('联系电话'),
      },
      { typed: true, needsConfirm: ['createTime'] },
    ),
  })
  onChoice(asker, ({ pinpai_id, pinpai_name }) => filter.take('pinpai_id', pinpai_id || '', pinpai_name))
  return filter
}
