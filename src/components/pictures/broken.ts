import { shallowRef, watch } from 'vue'
import { onNetworkBack } from '@/runtime/device'

/** Whether a picture did not come. Another address or a network that is back gives it a new chance. */
export function useBroken(src: () => string | undefined) {
  const isBroken = shallowRef(false)
  const retry = () => (isBroken.value = false)
  watch(src, retry)
  onNetworkBack(retry)
  return isBroken
}
