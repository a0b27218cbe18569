import { computed, reactive, shallowRef } from 'vue'
import { saleCounts, saleRanking, type ReportScope } from '@/calls/saleReport'
import { departmentStaff } from '@/calls/subAccount'
import { useDepartments } from '@/components/staff/departments'
import { behaviourPeriods } from '@/model/report'
import { saleFigures } from '@/model/behaviour'
import { useRecord } from '@/runtime/ui'

export const BY_STAFF = 1

const start = { by: 0, department: 0, staffDepartment: 0, person: 0, dateType: 1 }

/** What the report is about: marks count once they are confirmed, for all of its blocks at once. */
export function useBehaviour() {
  const departments = useDepartments()
  /** `person` is a place among the staff that stand there. */
  const marked = reactive({ ...start })
  const tab = shallowRef(0)
  const staff = useRecord(() => departmentStaff(marked.staffDepartment), { lazy: true })
  const people = computed(() => (staff.loading ? [] : (staff.record ?? [])))

  function chosen() {
    const { by, department, staffDepartment, dateType } = marked
    const someone = by === BY_STAFF ? people.value[marked.person] : undefined
    // While nobody is there to choose, the whole department stands for him.
    const place = departments.chosen(by === BY_STAFF ? staffDepartment : department)
    const scope: ReportScope = { departmentID: someone ? 0 : place.id, subAccountID: someone?.id ?? 0, dateType }
    const period = behaviourPeriods.find(({ id }) => id === dateType)
    return {
      marks: { ...marked },
      scope,
      /** The department whose staff are ranked; beside one person stand all. */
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
  /** A panel that was closed without 确定 shows again what holds. */
  function restore() {
    const { marks } = confirmed.value
    const isOther = marks.by === BY_STAFF && marks.staffDepartment !== marked.staffDepartment
    Object.assign(marked, marks)
    if (isOther) void staff.restart()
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
