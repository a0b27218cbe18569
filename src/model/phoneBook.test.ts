import { expect, test } from 'vitest'
import { keptPhoneBook, letterOf, phoneBook } from './phoneBook'

test.each([
  ['A', '安敖 阿艾'],
  ['B', '白包毕卜'],
  ['C', '陈蔡崔曹程'],
  ['D', '邓丁董杜'],
  ['E', '鄂'],
  ['F', '方冯傅范'],
  ['G', '高郭顾龚'],
  ['H', '何黄胡韩'],
  ['J', '江蒋金贾'],
  ['K', '孔康柯'],
  ['L', '李林刘罗'],
  ['M', '马毛孟莫'],
  ['N', '牛倪聂宁'],
  ['O', '欧'],
  ['P', '潘彭裴蒲'],
  ['Q', '钱秦邱齐'],
  ['R', '任阮荣'],
  ['S', '孙宋沈苏'],
  ['T', '唐田陶谭'],
  ['W', '王吴魏汪'],
  ['X', '徐许谢萧'],
  ['Y', '杨叶余袁'],
  ['Z', '赵周张郑朱'],
  ['L', 'lL'],
  ['#', '8#🚗é'],
])('%s: %s', (letter, names) => {
  for (const name of names.replaceAll(' ', '')) expect([name, letterOf(name)]).toEqual([name, letter])
})

test('lists each mobile number of the contacts, and no other numbers', () => {
  const numbers = (displayName: string, ...values: string[]) => ({
    displayName,
    phoneNumbers: values.map((value) => ({ value })),
  })
  const book = phoneBook(
    [
      numbers('陈海宁', '138 0000 0101', '13900000101', '021-5550 0102'),
      numbers(
        '车友',
        '+86 139 0000 0102',
        '139-0000-0102',
        '(136)-0000-0104',
        '0086 13600000105',
        '16600000105',
        '86136000001',
      ),
      numbers('', '13700000106'),
    ],
    [{ phone: '13900000101' }],
  )
  expect(book).toHaveLength(27)
  const entry = (displayName: string, phoneNumbers: string, is_add = false) => ({ displayName, phoneNumbers, is_add })
  const rest = ['13900000102', '13600000104', '13600000105'].map((number) => entry('车友', number))
  expect(book.filter(({ data }) => data.length > 0)).toEqual([
    { letter: 'C', data: [entry('陈海宁', '13800000101'), entry('陈海宁', '13900000101', true), ...rest] },
    { letter: '#', data: [entry('', '13700000106')] },
  ])
  expect(keptPhoneBook(JSON.parse(JSON.stringify(book)))).toEqual(book)
  expect(keptPhoneBook('')).toEqual([])
})
