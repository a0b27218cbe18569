const YEAR = 12
const WAN = 10000

const range = (name: string, from: number, to: number, unit: number) => ({
  name,
  value: `${from * unit},${to * unit}`,
})

/** Bounds in months. */
export const ages = [
  { name: '车龄不限', value: '' },
  range('0-1年', 0, 1, YEAR),
  range('1-2年', 1, 2, YEAR),
  range('2-3年', 2, 3, YEAR),
  range('3-5年', 3, 5, YEAR),
  range('5-8年', 5, 8, YEAR),
  range('8-12年', 8, 12, YEAR),
  range('12年以上', 12, 100, YEAR),
]

/** Bounds in yuan. */
export const prices = [
  { name: '价格不限', value: '' },
  range('5万以下', 0, 5, WAN),
  range('5-8万', 5, 8, WAN),
  range('8-9万', 8, 9, WAN),
  range('10-15万', 10, 15, WAN),
  range('15-20万', 15, 20, WAN),
  range('20-30万', 20, 30, WAN),
  range('30万以上', 30, 1000, WAN),
]
