import { computed, reactive } from 'vue'
import { useRestored } from '@/runtime/pages'

/**
 * A small text for each of several things on a page, such as a comment on each post: what is typed for one turns up at no
 * other, and a reload leaves it. `const { text } = useTexts('reasons', () => refused.value?.id)` is that of the present one.
 */
export function useTexts(name: string, present: () => number | undefined) {
  const texts = useRestored(name, reactive<Record<number, string>>({}))
  const text = computed({
    get: () => texts[present() ?? 0] ?? '',
    set: (typed) => (texts[present() ?? 0] = typed),
  })
  return { texts, text }
}
