import type { Brand } from '@/model/brand'
import type { BrandChoice } from '@/model/carChoice'
import { emitEvent } from '@/runtime/bus'
import { goBack } from '@/runtime/pages'
import { trackEvent } from '@/utils/tracking'
import { jumpToPage } from '@/utils/url'

export const choiceOf = ({ id, name }: Brand): BrandChoice => ({ pinpai_id: id, pinpai_name: name })

/** Counts the brands that users look for. */
export const traceBrand = (pinpaiID: number) => trackEvent('20025', { pinpaiID })

/** Passes the brand to one of the two lists of used cars. Returns whether one of them had asked for it. */
export function answerUsedCarList(list: string | undefined, brand: Brand): boolean {
  if (list === 'usedcarList') {
    const url = '/pages/usedcar/usedcarListScreen/usedcarListScreen'
    void jumpToPage({ url, data: choiceOf(brand), jumpType: 'redirectTo' })
    return true
  }
  if (list !== 'usedcarListScreen') return false
  emitEvent('chooseUsedcarScreenPinpai', choiceOf(brand))
  goBack()
  return true
}
