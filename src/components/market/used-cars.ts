import { usedCars } from '@/calls/usedcar'
import { usePage } from '@/runtime/pages'
import { usePaging, type PageQuery } from '@/runtime/ui'
import { usePosition } from '@/utils/position'
import { jumpToPage } from '@/utils/url'

/**
 * Used cars on offer, with their distance from the phone's last known position. It is the same for all pages of the
 * list, and updated for the next visit.
 */
export function useUsedCars(narrowed: (at: PageQuery) => object = (at) => at) {
  const phonePosition = usePosition()
  const [lat, lng] = [phonePosition.last?.latitude, phonePosition.last?.longitude].map(
    (degrees) => degrees?.toFixed(3) ?? '',
  )
  const cars = usePaging((at) => usedCars({ ...narrowed(at), lat, lng }))
  void phonePosition.find()
  usePage().onPullDown(() => void phonePosition.find())
  return cars
}

export const openUsedCarForm = () => jumpToPage({ url: '/pages/usedcar/issueCarsource/issueCarsource' })
