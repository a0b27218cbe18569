import { hideLoading, previewImage, showModal, showToast } from '@/runtime/ui'
import * as Jtools from '../Jtools'
import { JCheckFormHistory, JSetFormHistory } from '../Jtools/drafts'
import * as phoneTexts from '../Jtools/texts'
import * as verification from '../audit'
import * as auth from '../auth'
import * as ranges from '../date/ranges'
import * as stamps from '../date/stamps'
import * as emoji from '../emoji'
import * as pay from '../pay'
import { request } from '../request'
import * as system from '../system'
import * as place from '../system/place'
import * as price from '../system/price'
import * as share from '../system/share'
import * as url from '../url'
import { queryString, urlCodec } from '../url/codec'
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
  ...verification,
  ...auth,
  ...ranges,
  ...stamps,
  ...emoji,
  ...Jtools,
  JCheckFormHistory,
  JSetFormHistory,
  ...phoneTexts,
  ...pay,
  hideLoading,
  previewImage,
  showModal,
  showToast,
  ...system,
  ...place,
  ...price,
  ...share,
  ...url,
  queryString,
  urlCodec,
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
