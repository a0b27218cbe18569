import { computed } from 'vue'
import { departments } from '@/calls/subAccount'
import type { Named } from '@/model/staff'
import { useRecord } from '@/runtime/ui'

const company: Named = { id: 0, name: '全公司' }

/** The store's departments, preceded by 全公司, for reports and tasks. */
export function useDepartments() {
  const loaded = useRecord(departments)
  const list = computed(() => [company, ...(loaded.record ?? [])])
  /** Returns 全公司 if the department has been deleted. */
  const find = (id: number) => list.value.find((department) => department.id === id) ?? company
  return { list, find, reload: loaded.reload }
}
