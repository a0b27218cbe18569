import { expect, test } from 'vitest'
import { $validator } from '.'

type RuleName = keyof typeof $validator

/** Returns the message for a value; undefined if it is valid. */
function answer(name: RuleName, value: unknown): string | undefined {
  const answers: (string | undefined)[] = []
  $validator[name]({}, value, (message) => answers.push(message))
  expect(answers).toHaveLength(1)
  return answers[0]
}

const cases: [name: RuleName, passing: string[], failing: Record<string, string>][] = [
  ['isNotSpace', ['新车-1'], { 'a b': '请勿输入空白字符', 'a\u3000b': '请勿输入空白字符' }],
  ['isPureNumberNotSpace', ['0010'], { '000': '只能输入1-9的数字', '1a': '只能输入1-9的数字' }],
  ['isChnEngNumHyp', ['京A-8'], { 京_8: '只能输入中英文字符、数字及连接符' }],
  ['isCommonCharNotChn', ['a-b_c. 1'], { 车: '请输入常用字符', 'a+b': '请输入常用字符' }],
  ['isCommonCharBasic', ['(车)[1]{2}"\'，【】'], { 'a\\b': '请输入常用字符', 'a@b': '请输入常用字符' }],
  ['isCommonCharPlusNotChn', ['a@b^c￥…。'], { 车: '请输入常用字符', 'a|b': '请输入常用字符' }],
  ['isNumber', ['-0.5', '+3', '12.50'], { '1a5': '数值格式不正确', '012': '数值格式不正确', '1.': '数值格式不正确' }],
  ['isNumberGteZero', ['0', '-0'], { '-0.01': '数值必须大于等于0', x: '数值格式不正确' }],
  ['isIntegerLteZero', ['000', '-7'], { '1': '数值必须小于或等于0', '1.5': '只能输入整数' }],
  ['isIntegerGtZeroLt100', ['1', '99'], { '0': '数值必须大于0且小于100', '100': '数值必须大于0且小于100' }],
  ['isOneDecimal', ['5.0'], { '5': '请保留一位小数', '5.00': '请保留一位小数', '.5': '数值格式不正确' }],
  ['isMaxTwoDecimal', ['5', '5.25'], { '5.255': '小数点后最多为两位' }],
  [
    'isPercent0To100',
    ['100', '0.01'],
    { x: '格式不正确', '0': '不能小于零', '100.001': '不能超过100', '1.001': '最多输入小数点后两位数' },
  ],
  [
    'isPasswordType1',
    ['abc123', 'a'.repeat(20)],
    { abc: '密码不能少于6位', ['_'.repeat(21)]: '密码不能超过20位', abc_123: '请输入6~20位字母或数字' },
  ],
  ['isPhoneNumber', ['13800138000', '0571-87654321', '87654321'], { '123456': '联系方式格式不正确' }],
  ['isFax', ['057187654321'], { '123456': '传真号码格式不正确' }],
  ['isMobileOrEmail', ['13800138000', 'a.b@c-d.com.cn'], { 'a@b': '账号格式不正确', 'a@b.c': '账号格式不正确' }],
  ['isLicensePlate', ['浙A12345'], { 浙a12345: '车牌号格式不正确', 浙A123456: '车牌号格式不正确' }],
  ['isUrl', ['看 https://a.cn/x'], { 'a-': 'url地址格式不正确', [`a${'-'.repeat(63)}.c`]: 'url地址格式不正确' }],
  ['isBankCard', ['6'.repeat(12), '6'.repeat(19)], { ['6'.repeat(20)]: '银行卡格式不正确' }],
  ['isIpAddress', ['255.1.20.199'], { '192.168.0.1': 'IP地址格式不正确', '1.1.1.256': 'IP地址格式不正确' }],
  ['practiceYear', ['0', '100'], { '05': '只能填写0-100的数值', '101': '只能填写0-100的数值' }],
  [
    'evaluatePoint',
    ['3', '4.99', '5.00'],
    { '5.01': '请输入3-5的评分分值，分值最多保留两位小数。', '2.99': '请输入3-5的评分分值，分值最多保留两位小数。' },
  ],
  ['isMoney', ['0.00', '12.5'], { '0': '金额格式不正确', '1.234': '金额格式不正确', '-1': '金额格式不正确' }],
  ['isMoneyGtZero', ['0.01'], { '0.00': '金额必须大于零' }],
  ['isMoneyMaxOneDecimal', ['1.2'], { '1.23': '小数点后最多为一位' }],
  ['isMoneyMaxThreeDecimal', ['1.234'], { '1.2345': '小数点后最多为三位' }],
  ['isMoneyMaxOneDigit', ['9.99'], { '10': '金额值不能超过1位数' }],
  ['isMoneyMaxNightDigit', ['999999999.99'], { '1000000000': '金额值不能超过9位数' }],
  ['isMoneyMax100', ['1000'], { '1000.01': '金额不能超过1000', '0.00': '金额不能小于零' }],
]

test.each(cases)('%s', (name, passing, failing) => {
  for (const value of passing) expect(answer(name, value), value).toBeUndefined()
  for (const [value, message] of Object.entries(failing)) expect(answer(name, value), value).toBe(message)
})

test('isIdCard checks the last character', () => {
  for (const right of ['11010519491231002X', '11010519491231002x', '440524188001010014']) {
    expect(answer('isIdCard', right), right).toBeUndefined()
  }
  for (const wrong of ['110105194912310021', '11010519491231002', '11010519491231002X1', '12x']) {
    expect(answer('isIdCard', wrong), wrong).toBe('身份证格式不正确')
  }
})

test('an empty value passes every rule, and long malicious input delays none', () => {
  const hostile = ['1', 'a', 'a.', '-', '1.', ' '].map((part) => part.repeat(200_000) + '\u0000')
  const start = performance.now()
  for (const name of Object.keys($validator) as RuleName[]) {
    for (const value of ['', undefined, null]) expect(answer(name, value), name).toBeUndefined()
    for (const value of hostile) answer(name, value)
  }
  expect(performance.now() - start).toBeLessThan(20_000)
})
