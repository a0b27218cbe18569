import * as house from '..'
import { request } from '../request'
import * as audit from './audit'
import * as cache from './cache'
import * as calendar from './calendar'
import * as dates from './dates'
import * as events from './events'
import * as parameters from './parameters'
import * as phone from './phone'
import * as prices from './prices'
import * as records from './records'
import * as texts from './texts'
import * as tools from './tools'
import { ValidatorUtils } from './validator/ValidatorUtils'

export { $validator } from './validator'

/**
 * All utilities in one object, for views that use them without an import. This includes agreed names that the app
 * itself doesn't use.
 */
export const $utils = Object.freeze({
  ...house,
  ...audit,
  ...cache,
  ...calendar,
  ...dates,
  ...events,
  ...parameters,
  ...phone,
  ...prices,
  ...records,
  ...texts,
  ...tools,
  ValidatorUtils,
  request,
})
