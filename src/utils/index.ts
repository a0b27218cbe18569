import * as audit from './audit'
import * as auth from './auth'
import * as cache from './cache'
import * as date from './date'
import * as emoji from './emoji'
import * as tools from './Jtools'
import * as pay from './pay'
import { request } from './request'
import * as system from './system'
import * as url from './url'
import { ValidatorUtils } from './validator/ValidatorUtils'

export * from './audit'
export * from './auth'
export * from './cache'
export * from './date'
export * from './emoji'
export * from './Jtools'
export * from './pay'
export * from './system'
export * from './url'
export { queryString } from './url/codec'
export { request, ValidatorUtils }

/** All services in one record, as views reach them without an import. */
export const $utils = Object.freeze({
  ...auth,
  ...url,
  ...cache,
  ...system,
  ...date,
  ...pay,
  ValidatorUtils,
  request,
  ...audit,
  ...emoji,
  ...tools,
})
