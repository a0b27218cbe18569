import { isResidentNumber } from './idCard'
import { decimals, either, like, only, rule, worth } from './makers'

const CHINESE = String.raw`\u4e00-\u9fa5`
const LETTERS = 'A-Za-z'
const DIGITS = '0-9'
const COMMON = String.raw`\s\-_.${LETTERS}${DIGITS}`
const BASIC = String.raw`${COMMON}+*/=,?!:;<>()\[\]{}"'。，？！：；‘’“”《》（）【】`
const PLUS = `${BASIC}~#$%^&@￥…`

const number = like(/^[+-]?(0|[1-9]\d*)(\.\d+)?$/, '数值格式不正确')
const integer = like(/^[+-]?\d+$/, '只能输入整数')
const money = like(/^([1-9]\d*|(0|[1-9]\d*)\.\d\d?)$/, '金额格式不正确')

const MOBILE = /^1\d{10}$/
const FIXED_PHONE = /^(\d{3,4}-?)?\d{7,9}$/
const EMAIL = /^[\w.-]+@([A-Za-z0-9-]+\.)+[A-Za-z0-9]{2,}$/
const LICENSE = /^(\d{15}|[A-Za-z0-9]{18})$/
const IP_PART = '(25[0-5]|2[0-4]\\d|1\\d\\d|[1-9]\\d?)'

const moneyOfDigits = (digits: number) =>
  rule(
    money,
    worth((value) => value < 10 ** digits, `金额值不能超过${digits}位数`),
  )

const moneyUpTo1000 = rule(
  money,
  worth((value) => value > 0, '金额不能小于零'),
  worth((value) => value <= 1000, '金额不能超过1000'),
)

/** The rules that forms list as `validator`. */
export const $validator = {
  isNotSpace: rule(like(/^\S+$/, '请勿输入空白字符')),
  isChinese: only(CHINESE, '只能输入汉字'),
  isEnglish: only(LETTERS, '只能输入英文字符'),
  isPureNumber: only(DIGITS, '只能输入0-9的数字'),
  isPureNumberNotSpace: rule(like(/^0*[1-9]\d*$/, '只能输入1-9的数字')),
  isChnEng: only(CHINESE + LETTERS, '只能输入中英文字符'),
  isChnNum: only(CHINESE + DIGITS, '只能输入中文字符或数字'),
  isEngNum: only(LETTERS + DIGITS, '只能输入英文字母或数字'),
  isChnEngNum: only(CHINESE + LETTERS + DIGITS, '只能输入中英文字符或数字'),
  isCommonChar: only(COMMON + CHINESE, '请输入常用字符'),
  isCommonCharNotChn: only(COMMON, '请输入常用字符'),
  isCommonCharBasic: only(BASIC + CHINESE, '请输入常用字符'),
  isCommonCharBasicNotChn: only(BASIC, '请输入常用字符'),
  isCommonCharPlus: only(PLUS + CHINESE, '请输入常用字符'),
  isCommonCharPlusNotChn: only(PLUS, '请输入常用字符'),
  isChnEngNumHyp: only(`${CHINESE}${LETTERS}${DIGITS}-`, '只能输入中英文字符、数字及连接符'),
  isEngNumHyp: only(`${LETTERS}${DIGITS}-`, '只能输入英文字符、数字及连接符'),
  isChnEngNumUnd: only(`${CHINESE}${LETTERS}${DIGITS}_`, '只能输入中英文字符、数字及下划线'),
  isChnEngNumDot: only(`${CHINESE}${LETTERS}${DIGITS}.`, '只能输入中英文字符、数字及英文句点'),
  isChnEngNumUndHyp: only(`${CHINESE}${LETTERS}${DIGITS}_-`, '含中英文特殊字符'),
  isChnEngNumHypDot: only(`${CHINESE}${LETTERS}${DIGITS}.-`, '含中英文特殊字符'),
  isChnEngNumUndDot: only(`${CHINESE}${LETTERS}${DIGITS}_.`, '含中英文特殊字符'),
  isChnEngNumUndHypDot: only(`${CHINESE}${LETTERS}${DIGITS}_.-`, '含中英文特殊字符'),
  isName: only(`${CHINESE}${LETTERS}.`, '姓名格式不正确'),
  isAddress: only(`${CHINESE}${LETTERS}${DIGITS}_.-`, '地址格式不正确'),
  isCompanyName: only(`${CHINESE}${LETTERS}${DIGITS}_.-`, '企业名称格式不正确'),

  isNumber: rule(number),
  isNumberEqZero: rule(
    number,
    worth((value) => value === 0, '数值必须为0'),
  ),
  isNumberNotEqZero: rule(
    number,
    worth((value) => value !== 0, '数值必须不等于0'),
  ),
  isNumberGtZero: rule(
    number,
    worth((value) => value > 0, '数值必须大于0'),
  ),
  isNumberGteZero: rule(
    number,
    worth((value) => value >= 0, '数值必须大于等于0'),
  ),
  isNumberLtZero: rule(
    number,
    worth((value) => value < 0, '数值必须小于0'),
  ),
  isNumberLteZero: rule(
    number,
    worth((value) => value <= 0, '数值必须小于等于0'),
  ),
  isInteger: rule(integer),
  isIntegerEqZero: rule(
    integer,
    worth((value) => value === 0, '数值必须为0'),
  ),
  isIntegerNotEqZero: rule(
    integer,
    worth((value) => value !== 0, '数值必须不等于0'),
  ),
  isIntegerGtZero: rule(
    integer,
    worth((value) => value > 0, '数值必须大于0'),
  ),
  isIntegerGteZero: rule(
    integer,
    worth((value) => value >= 0, '数值必须大于或等于0'),
  ),
  isIntegerLtZero: rule(
    integer,
    worth((value) => value < 0, '数值必须小于0'),
  ),
  isIntegerLteZero: rule(
    integer,
    worth((value) => value <= 0, '数值必须小于或等于0'),
  ),
  isIntegerGtZeroLt100: rule(
    integer,
    worth((value) => value > 0 && value < 100, '数值必须大于0且小于100'),
  ),
  isOneDecimal: rule(number, decimals(1, 1, '请保留一位小数')),
  isTwoDecimal: rule(number, decimals(2, 2, '请保留两位小数')),
  isMaxOneDecimal: rule(number, decimals(0, 1, '小数点后最多为一位')),
  isMaxTwoDecimal: rule(number, decimals(0, 2, '小数点后最多为两位')),
  isMaxThreeDecimal: rule(number, decimals(0, 3, '小数点后最多为三位')),
  isPercent0To100: rule(
    (text) => number(text) && '格式不正确',
    worth((value) => value > 0, '不能小于零'),
    worth((value) => value <= 100, '不能超过100'),
    decimals(0, 2, '最多输入小数点后两位数'),
  ),

  isPasswordType1: rule(
    like(/^[^]{6}/, '密码不能少于6位'),
    like(/^[^]{0,20}$/, '密码不能超过20位'),
    like(/^[A-Za-z0-9]+$/, '请输入6~20位字母或数字'),
  ),
  isMobile: rule(like(MOBILE, '手机格式不正确')),
  isFixedPhone: rule(like(FIXED_PHONE, '固定电话格式为：区号-电话号码')),
  isPhoneNumber: rule(like(either(MOBILE, FIXED_PHONE), '联系方式格式不正确')),
  isEmail: rule(like(EMAIL, '电子邮箱格式不正确')),
  isMobileOrEmail: rule(like(either(MOBILE, EMAIL), '账号格式不正确')),
  isQQ: rule(like(/^[1-9]\d{4,11}$/, 'QQ号为5到12位数字')),
  isWechat: rule(like(/^[A-Za-z][\w-]{5,}$/, '微信号格式不正确')),
  isFax: rule(like(/^\d{3,4}-?\d{7,9}$/, '传真号码格式不正确')),
  isIdCard: rule((text) => (isResidentNumber(text) ? undefined : '身份证格式不正确')),
  isLicensePlate: rule(like(/^[\u4e00-\u9fa5][A-Z][A-Z0-9_]{5}$/, '车牌号格式不正确')),
  isPostalCode: rule(like(/^\d{6}$/, '邮政编码格式不正确')),
  isBankCard: rule(like(/^\d{12,19}$/, '银行卡格式不正确')),
  isUrl: rule(like(/[A-Za-z0-9][A-Za-z0-9-]{0,62}\.[A-Za-z0-9]/, 'url地址格式不正确')),
  isOrganizationCode: rule(like(/^[A-Z0-9]{8}-[A-Z0-9]$/, '组织机构代码格式不正确')),
  isBusinessLicense: rule(like(LICENSE, '营业执照由15位纯数字，或18位英文、数字组成')),
  unifiedSocialCreditCode: rule(like(LICENSE, '社会信用统一代码格式不正确')),
  isIpAddress: rule(like(new RegExp(`^(${IP_PART}\\.){3}${IP_PART}$`), 'IP地址格式不正确')),
  practiceYear: rule(like(/^(\d|[1-9]\d|100)$/, '只能填写0-100的数值')),
  evaluatePoint: rule(like(/^([34](\.\d\d?)?|5(\.00?)?)$/, '请输入3-5的评分分值，分值最多保留两位小数。')),

  isMoney: rule(money),
  isMoneyMaxTwoDecimal: rule(money),
  isMoneyGtZero: rule(
    money,
    worth((value) => value > 0, '金额必须大于零'),
  ),
  isMoneyMaxOneDecimal: rule(money, decimals(0, 1, '小数点后最多为一位')),
  isMoneyMaxThreeDecimal: rule(
    like(/^([1-9]\d*|(0|[1-9]\d*)\.\d+)$/, '金额格式不正确'),
    decimals(0, 3, '小数点后最多为三位'),
  ),
  isMoneyMaxOneDigit: moneyOfDigits(1),
  isMoneyMaxTwoDigit: moneyOfDigits(2),
  isMoneyMaxThreeDigit: moneyOfDigits(3),
  isMoneyMaxFourDigit: moneyOfDigits(4),
  isMoneyMaxFiveDigit: moneyOfDigits(5),
  isMoneyMaxSixDigit: moneyOfDigits(6),
  isMoneyMaxSevenDigit: moneyOfDigits(7),
  isMoneyMaxEightDigit: moneyOfDigits(8),
  isMoneyMaxNightDigit: moneyOfDigits(9),
  isMoneyMaxTenDigit: moneyOfDigits(10),
  // Forms rely on 1000 being the limit of all seven, whatever the name says.
  isMoneyMax100: moneyUpTo1000,
  isMoneyMax1000: moneyUpTo1000,
  isMoneyMax10000: moneyUpTo1000,
  isMoneyMax100000: moneyUpTo1000,
  isMoneyMax1000000: moneyUpTo1000,
  isMoneyMax10000000: moneyUpTo1000,
  isMoneyMax100000000: moneyUpTo1000,
}
