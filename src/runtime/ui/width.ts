import { onBeforeUnmount, onMounted, shallowRef, type ShallowRef } from 'vue'

/** How wide an element is, also after the phone was turned; 0 until it has its place. */
export function useWidth(element: Readonly<ShallowRef<Element | null>>) {
  const width = shallowRef(0)
  const observer = new ResizeObserver(([entry]) => (width.value = entry?.contentRect.width ?? 0))
  onMounted(() => element.value && observer.observe(element.value))
  onBeforeUnmount(() => observer.disconnect())
  return width
}
