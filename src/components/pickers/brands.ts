import type { Brand } from '@/model/brand'
import type { BrandChoice } from '@/model/carChoice'
import { emitEvent } from '@/runtime/bus'
import { goBack } from '@/runtime/pages'
import { jumpToPage } from '@/utils/url'
import { leaveTrace } from '@/utils/trace'

export const choiceOf = ({ id, name }: Brand): BrandChoice => ({ pinpai_id: id, pinpai_name: name })

/** Counts the brands that users look for. */
export const traceBrand = (pinpaiID: number) => leaveTrace('20025', { pinpaiID })

/** The two used-car lists take a brand each in its own way; tells whether one of them asked. */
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
