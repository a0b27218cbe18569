import { BARE_MOBILE } from '../src/model/mobile'
import type { Fields } from './fields'

/** Removes the country prefix, which the sign-in page allows. */
export const mobile = (typed: string): string => typed.trim().replace(/^(\+|00)86/, '')

export const isMobile = (phone: string): boolean => BARE_MOBILE.test(phone)

export function passwordError(body: Fields): string | undefined {
  const password = body.text('password')
  if (!password) return '请输入密码'
  if (password.length < 6 || password.length > 16) return '密码长度为6~16位'
  if (password !== body.text('comfirm_password')) return '两次输入的密码不一致'
}

/** Checks the format and date of an identity card number. The rest is up to the reviewer. */
export function isIdCard(number: string): boolean {
  const date = /^\d{6}((?:19|20)\d{6})\d{3}[\dXx]$/.exec(number)?.[1] ?? /^\d{6}(\d{6})\d{2}[\dXx]$/.exec(number)?.[1]
  if (!date) return false
  // Two-digit years are read as 20xx, which has the same leap years as 19xx.
  const [year, month, day] = [date.slice(0, -4).padStart(4, '20'), date.slice(-4, -2), date.slice(-2)]
  const found = new Date(`${year}-${month}-${day}T00:00:00Z`)
  return !Number.isNaN(found.getTime()) && found.getUTCDate() === Number(day)
}
