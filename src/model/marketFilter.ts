import type { SystemSettings } from './settings'

export interface MarketChoice {
  title: string
  value: string | number
  isSelected?: boolean
  /** Pictures at rest and when chosen. */
  url?: string
  select_url?: string
}

export interface MarketMenu {
  key: string
  title: string
  type?: string
  /** One choice a row. */
  isSort?: boolean
  detailList?: MarketChoice[]
}

/** What the lists of the market are narrowed by, as they are asked for it. */
export interface MarketFilter {
  /** Lowest and highest price in yuan; empty for every price. */
  'price[]': string[]
  pinpai_id: string | number
  chexishuxing: string | number
  big_area_id: string | number
}

export const wholeMarket = (): MarketFilter => ({ 'price[]': [], pinpai_id: '', chexishuxing: '', big_area_id: '' })

const prices = {
  价格不限: '',
  '5万以下': '0,50000',
  '5-10万': '50000,100000',
  '10-15万': '100000,150000',
  '15-20万': '150000,200000',
  '20-30万': '200000,300000',
  '30-40万': '300000,400000',
  '50万以上': '500000,10000000',
}

/** The tabs of the filter bar. The brands have a page of their own. */
export const marketMenus = ({ carAttributes = [], bigArea = [] }: Partial<SystemSettings>): MarketMenu[] => [
  { title: '品牌', key: 'key_1' },
  { title: '车型', key: 'key_2', type: 'carxing', detailList: carAttributes },
  {
    title: '价格',
    key: 'key_3',
    type: 'price',
    detailList: Object.entries(prices).map(([title, value]) => ({ title, value })),
  },
  {
    title: '区域',
    key: 'key_4',
    isSort: true,
    detailList: bigArea.map(({ name, value }) => ({ title: name, value })),
  },
]

/** What is chosen in the panels, by the keys of their menus; the brand stays. */
export const narrowed = (
  { pinpai_id }: MarketFilter,
  { key_2 = '', key_3 = '', key_4 = '' }: Record<string, string | number>,
): MarketFilter => ({
  'price[]': key_3 === '' ? [] : String(key_3).split(','),
  pinpai_id,
  chexishuxing: key_2,
  big_area_id: key_4,
})
