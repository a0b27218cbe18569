import { onBeforeUnmount, watch, type Ref } from 'vue'

/** Closes something open on a touch anywhere outside `element`. */
export function closeByTapBeside(isOpen: Ref<boolean>, element: Readonly<Ref<HTMLElement | null>>) {
  function close(event: Event) {
    if (!(event.target instanceof Node && element.value?.contains(event.target))) isOpen.value = false
  }
  watch(isOpen, (open) => document[open ? 'addEventListener' : 'removeEventListener']('pointerdown', close, true))
  onBeforeUnmount(() => document.removeEventListener('pointerdown', close, true))
}
