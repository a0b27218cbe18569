import { computed } from 'vue'
import { departments } from '@/calls/subAccount'
import type { Named } from '@/model/staff'
import { useRecord } from '@/runtime/ui'

const company: Named = { id: 0, name: '全公司' }

/** The departments of the store behind 全公司, for reports and tasks: `const departments = useDepartments()`. */
export function useDepartments() {
  const loaded = useRecord(departments)
  const list = computed(() => [company, ...(loaded.record ?? [])])
  /** One that was deleted meanwhile is no choice any more. */
  const chosen = (id: number) => list.value.find((department) => department.id === id) ?? company
  return { list, chosen, reload: loaded.reload }
}
