import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef } from 'vue'

function useSide(element: Readonly<ShallowRef<Element | null>>, side: 'width' | 'height') {
  const length = shallowRef(0)
  const observer = new ResizeObserver(([entry]) => (length.value = entry?.contentRect[side] ?? 0))
  onMounted(() => element.value && observer.observe(element.value))
  onBeforeUnmount(() => observer.disconnect())
  return length
}

/** Returns the current width of an element; 0 until it is laid out. */
export const useWidth = (element: Readonly<ShallowRef<Element | null>>) => useSide(element, 'width')
export const useHeight = (element: Readonly<ShallowRef<Element | null>>) => useSide(element, 'height')
