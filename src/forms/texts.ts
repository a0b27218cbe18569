import { computed, reactive } from 'vue'
import { useRestored } from '@/runtime/pages'

/**
 * One text per item of a page, such as a comment on each post. Survives a reload.
 *
 * @example
 * const { text } = useTexts('reasons', () => refused.value?.id) // of the current item
 */
export function useTexts(name: string, present: () => number | undefined) {
  const texts = useRestored(name, reactive<Record<number, string>>({}))
  const text = computed({
    get: () => texts[present() ?? 0] ?? '',
    set: (typed) => (texts[present() ?? 0] = typed),
  })
  return { texts, text }
}
