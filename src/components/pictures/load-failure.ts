import { shallowRef, watch } from 'vue'
import { onNetworkBack } from '@/runtime/device'

/** Whether a picture has failed to load. It is tried again with another URL, or when the network is back. */
export function useLoadFailure(src: () => string | undefined) {
  const isBroken = shallowRef(false)
  const retry = () => (isBroken.value = false)
  watch(src, retry)
  onNetworkBack(retry)
  return isBroken
}
