import { onScopeDispose, shallowRef } from 'vue'
import { explainRefusal, getLocation, permissionState, storage, type Position } from '@/runtime/device'
import { isRecord } from './record'

const REFUSED = 'positionRefused'
/** Error codes for a missing permission. */
const NOT_ALLOWED: unknown[] = [1, 22]

export const isPositionRefusal = (failure: unknown) => isRecord(failure) && NOT_ALLOWED.includes(failure.errCode)

function lastPlace() {
  const { latitude, longitude } = Object(storage.get('location'))
  return Number(latitude) ? { latitude: Number(latitude), longitude: Number(longitude) } : undefined
}

/**
 * Position of the phone: `last` is the one known when the page opened, `now` the one found since. Call `find()` when
 * a page opens: after a refusal, it doesn't ask again. Call `ask()` after a tap: it explains every refusal. Both
 * return undefined if the position is unknown.
 */
export function usePosition() {
  const now = shallowRef<Position>()
  const isRefused = shallowRef(Boolean(storage.get(REFUSED)))
  let isOpen = true
  onScopeDispose(() => (isOpen = false))

  async function locate(explain: boolean) {
    try {
      now.value = await getLocation()
      storage.set('location', now.value)
      storage.remove(REFUSED)
      isRefused.value = false
      return now.value
    } catch (failure) {
      if (!isPositionRefusal(failure)) return
      storage.set(REFUSED, true)
      isRefused.value = true
      if (explain && isOpen) void explainRefusal('position')
    }
  }

  return {
    last: lastPlace(),
    get now() {
      return now.value
    },
    get isRefused() {
      return isRefused.value
    },
    ask: () => locate(true),
    async find() {
      const hasRefused = Boolean(storage.get(REFUSED))
      // The user may have allowed it in the phone's settings since then.
      if (hasRefused && (await permissionState('position')) !== 'granted') return
      return locate(!hasRefused)
    },
  }
}
