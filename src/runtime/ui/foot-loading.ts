import { inject, provide, shallowRef, watch, type InjectionKey, type ShallowRef } from 'vue'

const key: InjectionKey<ShallowRef<number>> = Symbol('awaited')

/** Called by pages and popups: counts the missing data for which their foot waits. */
export const provideFootLoading = () => provide(key, shallowRef(0))

/** Hides the foot of the page or popup while data `isMissing`, as its buttons need it. */
export function hideFootWhile(isMissing: () => boolean) {
  const count = inject(key, undefined)
  watch(
    isMissing,
    (missing, _, onCleanup) => {
      if (!count || !missing) return
      count.value++
      onCleanup(() => count.value--)
    },
    { immediate: true },
  )
}

/** Returns how much data is still missing. */
export const useFootLoading = () => inject(key, shallowRef(0))
