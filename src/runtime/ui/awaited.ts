import { inject, provide, shallowRef, watch, type InjectionKey, type ShallowRef } from 'vue'

const key: InjectionKey<ShallowRef<number>> = Symbol('awaited')

/** For a page or popup: counts what its foot waits for. */
export const holdFoot = () => provide(key, shallowRef(0))

/** Nothing can be sent or agreed to that is not there yet: as long as it `isMissing`, its page or popup has no foot. */
export function awaited(isMissing: () => boolean) {
  const count = inject(key, undefined)
  watch(
    isMissing,
    (missing, _, done) => {
      if (!count || !missing) return
      count.value++
      done(() => count.value--)
    },
    { immediate: true },
  )
}

/** How much a foot still waits for. */
export const useAwaited = () => inject(key, shallowRef(0))
