import type { Fields } from './fields'

/** A phone number without the country prefix that the sign-in page lets through. */
export const mobile = (typed: string): string => typed.trim().replace(/^(\+|00)86/, '')

export const isMobile = (phone: string): boolean => /^1[3-9]\d{9}$/.test(phone)

export function passwordFault(body: Fields): string | undefined {
  const password = body.text('password')
  if (!password) return '请输入密码'
  if (password.length < 6 || password.length > 16) return '密码长度为6~16位'
  if (password !== body.text('comfirm_password')) return '两次输入的密码不一致'
}

/** Form and date of an identity card number; the check digit is left to the reviewer. */
export function isIdCard(number: string): boolean {
  const [, year = '', month = '', day = ''] = /^\d{6}((?:19|20)\d{2})(\d{2})(\d{2})\d{3}[\dXx]$/.exec(number) ??
    /^\d{6}(\d{2})(\d{2})(\d{2})\d{2}[\dXx]$/.exec(number) ?? ['']
  const date = new Date(Date.UTC(year.length === 2 ? 1900 + +year : +year, +month - 1, +day))
  return !!month && date.getUTCMonth() === +month - 1 && date.getUTCDate() === +day
}
