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
  const selection = reactive({ ...start })
  const tab = shallowRef(0)
  const staff = useRecord(() => departmentStaff(selection.staffDepartment), { lazy: true })
  const people = computed(() => (staff.loading ? [] : (staff.record ?? [])))

  function selectedScope() {
    const { by, staffDepartment, dateType } = selection
    const employee = by === BY_STAFF ? people.value[selection.person] : undefined
    // Without anyone to select, use the whole department.
    const department = departments.find(by === BY_STAFF ? staffDepartment : selection.department)
    const scope: ReportScope = { departmentID: employee ? 0 : department.id, subAccountID: employee?.id ?? 0, dateType }
    const period = behaviourPeriods.find(({ id }) => id === dateType)
    return {
      selection: { ...selection },
      scope,
      /** Department of the ranking; 0 for all, also if a single employee is selected. */
      rankingDepartmentID: by === BY_STAFF ? 0 : department.id,
      text: `${employee?.name ?? department.name}/${period?.name}`,
    }
  }
  const confirmed = shallowRef(selectedScope())

  const counts = useRecord(() => saleCounts(confirmed.value.scope))
  const ranking = useRecord(() => {
    const { rankingDepartmentID, scope } = confirmed.value
    return saleRanking(rankingDepartmentID, scope.dateType, saleFigures[tab.value]?.type ?? '')
  })

  watch(useToday(), () => Promise.all([counts.reload(), ranking.reload()]))

  function switchTo(by: number) {
    selection.by = by
    if (by !== BY_STAFF) return (selection.person = 0)
    selection.department = 0
    void staff.restart()
  }
  function chooseStaffDepartment(id: number) {
    selection.staffDepartment = id
    selection.person = 0
    void staff.restart()
  }
  function reset() {
    Object.assign(selection, start)
    void staff.restart()
  }
  function confirm() {
    confirmed.value = selectedScope()
    void ranking.restart()
    void counts.restart()
  }
  /** Restores the confirmed selection if the panel was closed without 确定. */
  function restore() {
    const { selection: previous } = confirmed.value
    const isOther = previous.by === BY_STAFF && previous.staffDepartment !== selection.staffDepartment
    Object.assign(selection, previous)
    if (isOther) void staff.restart()
  }
  function chooseTab(index: number) {
    tab.value = index
    void ranking.restart()
  }

  return {
    departments,
    selection,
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
