import { onScopeDispose, shallowRef } from 'vue'
import { explainRefusal, getLocation, permissionState, storage, type Position } from '@/runtime/device'
import { isRecord } from './record'

const REFUSED = 'positionRefused'
/** The phone's words for "this app may not know". */
const NOT_ALLOWED: unknown[] = [1, 22]

export const isPositionRefusal = (failure: unknown) => isRecord(failure) && NOT_ALLOWED.includes(failure.errCode)

function lastPlace() {
  const { latitude, longitude } = Object(storage.get('location'))
  return Number(latitude) ? { latitude: Number(latitude), longitude: Number(longitude) } : undefined
}

/**
 * Where the phone stands: `last` is what it knew when the page opened, `now` what it has found since. `find()` asks at
 * a visit and leaves in peace who has refused; `ask()` is for his own tap. Both give nothing where it isn't known.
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
      // He may have allowed it in the phone's settings since.
      if (hasRefused && (await permissionState('position')) !== 'granted') return
      return locate(!hasRefused)
    },
  }
}
