import type { InjectionKey, Ref } from 'vue'

/** The box that scrolls what stands inside it: the page, or a list with a box of its own. */
export const scrollerKey: InjectionKey<Readonly<Ref<HTMLElement | undefined>>> = Symbol('scroller')
