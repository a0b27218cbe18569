import { choices, picked, useFilter } from '@/components/lists/filter/filter'
import { onChoice } from '@/runtime/bus'
import { useRecord } from '@/runtime/ui'
import { useUser } from '@/store'
import { jumpToPage } from '@/utils/url'

const prices = [
  { name: '价格不限', value: [] },
  { name: '5万以下', value: ['0', '50000'] },
  { name: '5-10万', value: ['50000', '100000'] },
  { name: '10-15万', value: ['100000', '150000'] },
  { name: '15-20万', value: ['150000', '200000'] },
  { name: '20-30万', value: ['200000', '300000'] },
  { name: '30-40万', value: ['300000', '400000'] },
  { name: '50万以上', value: ['500000', '10000000'] },
]

/** The settings use 0 for all, the lists expect an empty value. */
const limit = (value: string | number) => (Number(value) === 0 ? '' : value)

/**
 * The filter of the market's lists: brand, type of car, price in yuan and region. `type` selects the brands, either
 * of cars on offer or of wanted cars.
 */
export function useMarketFilter(type: 'newcar' | 'xunche' = 'newcar') {
  const settings = useRecord(useUser().settingsNow)
  const kinds = () =>
    (settings.record?.carAttributes ?? []).map(({ title, value, url, select_url }) => ({
      name: title,
      value: limit(value),
      ...(url && { pictures: [url, select_url] as const }),
    }))
  const areas = () => (settings.record?.bigArea ?? []).map(({ name, value }) => ({ name, value: limit(value) }))

  const brands = () => jumpToPage({ url: '/pages/common/pinpaiScreen/pinpaiScreen', data: { type } })
  const filter = useFilter({
    pinpai_id: picked<number>('品牌', brands, '不限品牌'),
    chexishuxing: choices('车型', kinds, { start: 0, as: 'pictures', again: 'asks', from: settings }),
    'price[]': choices('价格', prices, { start: 0, again: 'asks' }),
    big_area_id: choices('区域', areas, { start: 0, as: 'rows', again: 'asks', from: settings }),
  })
  onChoice('chooseCarPinpai', ({ id, name }) => name && filter.take('pinpai_id', id, name))
  return filter
}
