import { computed, reactive, shallowRef } from 'vue'
import { saleCounts, saleRanking, type ReportScope } from '@/calls/saleReport'
import { departmentStaff } from '@/calls/subAccount'
import { useDepartments } from '@/components/staff/departments'
import { behaviourPeriods, type Period } from '@/model/report'
import { saleFigures } from '@/model/behaviour'
import { useRecord } from '@/runtime/ui'

export const BY_STAFF = 1

const start = { department: 0, staffDepartment: 0, person: 0, dateType: 1 }

/**
 * What the report is about. Marks count for whatever is asked next; only the head waits until they are confirmed.
 */
export function useBehaviour() {
  const departments = useDepartments()
  /** `person` is a place among the staff that stand there. */
  const marked = reactive({ ...start, by: 0 })
  const tab = shallowRef(0)
  const staff = useRecord(() => departmentStaff(marked.staffDepartment), { lazy: true })
  const people = computed(() => (staff.loading ? [] : (staff.record ?? [])))

  const period = (): Period | undefined => behaviourPeriods.find(({ id }) => id === marked.dateType)
  const person = () => (marked.by === BY_STAFF ? people.value[marked.person] : undefined)

  function scope(): ReportScope {
    const { by, department, staffDepartment, dateType } = marked
    const someone = person()
    // While nobody is there to choose, the whole department stands for him.
    const departmentID = someone ? 0 : departments.chosen(by === BY_STAFF ? staffDepartment : department).id
    return { departmentID, subAccountID: someone?.id ?? 0, dateType }
  }
  function text() {
    const { by, department, staffDepartment } = marked
    const who = person()?.name ?? departments.chosen(by === BY_STAFF ? staffDepartment : department).name
    return `${who}/${period()?.name}`
  }
  const head = shallowRef(text())

  const counts = useRecord(() => saleCounts(scope()))
  const ranking = useRecord(() =>
    saleRanking(marked.by === BY_STAFF ? 0 : marked.department, marked.dateType, saleFigures[tab.value]?.type ?? ''),
  )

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
    head.value = text()
    if (marked.by !== BY_STAFF) void ranking.restart()
    void counts.restart()
  }
  function chooseTab(place: number) {
    tab.value = place
    void ranking.restart()
  }

  return {
    departments,
    marked,
    staff,
    people,
    head,
    counts,
    ranking,
    tab,
    scope,
    switchTo,
    chooseStaffDepartment,
    reset,
    confirm,
    chooseTab,
  }
}
