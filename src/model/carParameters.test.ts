import { expect, test } from 'vitest'
import { parametersFrom } from './carParameters'

test('a brochure starts with the basics and omits parameters without a name', () => {
  const info = {
    note: '仅供参考',
    safe: {
      format: { airbags: '气囊', lane: '车道保持', blank: '' },
      data: { airbags: '●', lane: 0, blank: 1, other: 2 },
    },
    engine: { format: {}, data: { model: 'QT15T' } },
    unheard: { format: { a: '甲' }, data: { a: '' } },
  }
  const groups = parametersFrom(
    { info, pinpai_name: '北岭', len: 4690, max_speed: '0' },
    { colorName: '白', interiorColorName: '' },
  )
  expect(groups.map(({ title }) => title)).toEqual(['基本参数', '车身', '安全配置', '发动机', '其它'])
  const [basic, body, safe, engine, other] = groups.map(({ items }) =>
    Object.fromEntries(items.map(({ label, value }) => [label, value])),
  )
  expect(basic).toMatchObject({
    厂商: '北岭',
    发动机: 'QT15T',
    '最高(km/h)': '-',
    百公里耗电量: '-',
    外观颜色: '白',
    内饰颜色: '-',
  })
  expect(body).toMatchObject({ '长度[mm]': '4690', '宽度[mm]': '-' })
  expect([safe, engine, other]).toEqual([{ 气囊: '●', 车道保持: '-' }, {}, { 甲: '-' }])
})
