import { computed, reactive, shallowRef, watch } from 'vue'
import { saleCounts, saleRanking, type ReportScope } from '@/calls/saleReport'
import { departmentStaff } from '@/calls/subAccount'
import { useDepartments } from '@/components/staff/departments'
import { saleFigures } from '@/model/behaviour'
import { behaviourPeriods } from '@/model/report'
import { useRecord, useToday } from '@/runtime/ui'

export const BY_STAFF = 1

const start = { by: 0, department: 0, staffDepartment: 0, person: 0, dateType: 1 }

/** Filter and data of the report. A new selection applies to all sections once it is confirmed. */
export function useBehaviour() {
  const departments = useDepartments()
  /** `person` is an index in `people`. */
  const marked = reactive({ ...start })
  const tab = shallowRef(0)
  const staff = useRecord(() => departmentStaff(marked.staffDepartment), { lazy: true })
  const people = computed(() => (staff.loading ? [] : (staff.record ?? [])))

  function chosen() {
    const { by, department, staffDepartment, dateType } = marked
    const someone = by === BY_STAFF ? people.value[marked.person] : undefined
    // Without anyone to select, use the whole department.
    const place = departments.chosen(by === BY_STAFF ? staffDepartment : department)
    const scope: ReportScope = { departmentID: someone ? 0 : place.id, subAccountID: someone?.id ?? 0, dateType }
    const period = behaviourPeriods.find(({ id }) => id === dateType)
    return {
      marks: { ...marked },
      scope,
      /** Department of the ranking; 0 for all, also if a single employee is selected. */
      ranked: by === BY_STAFF ? 0 : place.id,
      text: `${someone?.name ?? place.name}/${period?.name}`,
    }
  }
  const confirmed = shallowRef(chosen())

  const counts = useRecord(() => saleCounts(confirmed.value.scope))
  const ranking = useRecord(() => {
    const { ranked, scope } = confirmed.value
    return saleRanking(ranked, scope.dateType, saleFigures[tab.value]?.type ?? '')
  })

  watch(useToday(), () => Promise.all([counts.reload(), ranking.reload()]))

  function switchTo(by: number) {
    marked.by = by
    if (by !== BY_STAFF) return (marked.person = 0)
    marked.department = 0
    void staff.restart()
  }
  function chooseStaffDepartment(id: number) {
    marked.staffDepartment = id
    marked.person = 0
    void staff.restart()
  }
  function reset() {
    Object.assign(marked, start)
    void staff.restart()
  }
  function confirm() {
    confirmed.value = chosen()
    void ranking.restart()
    void counts.restart()
  }
  /** Restores the confirmed selection if the panel was closed without 确定. */
  function restore() {
    const { marks } = confirmed.value
    const isOther = marks.by === BY_STAFF && marks.staffDepartment !== marked.staffDepartment
    Object.assign(marked, marks)
    if (isOther) void staff.restart()
  }
  function chooseTab(index: number) {
    tab.value = index
    void ranking.restart()
  }

  return {
    departments,
    marked,
    staff,
    people,
    confirmed,
    counts,
    ranking,
    tab,
    switchTo,
    chooseStaffDepartment,
    reset,
    confirm,
    restore,
    chooseTab,
  }
}
