import { shallowRef } from 'vue'
import { staffAccount, staffByDepartment } from '@/calls/subAccount'
import { normalizeSearch } from '@/model/mobile'
import type { SubAccount } from '@/model/staff'
import { onEvent } from '@/runtime/bus'
import { usePaging } from '@/runtime/ui'
import { useJuser } from '@/store'

/** The store's staff by department, with a search, and its boss. */
export function useStaffList(...news: ('refreshAccountList' | 'refreshDepartment' | 'quitStaff')[]) {
  const keyword = shallowRef('')
  const searchedFor = shallowRef('')
  const departments = usePaging(() => {
    searchedFor.value = keyword.value
    return staffByDepartment(normalizeSearch(keyword.value))
  })
  for (const event of news) onEvent(event, departments.reload)

  const boss = shallowRef<SubAccount>()
  const bossID = useJuser().JuserInfo?.shop?.manager_id ?? 0
  void staffAccount(bossID).then((answer) => {
    if ('data' in answer) boss.value = answer.data
  })

  return { keyword, searchedFor, departments, boss, bossID }
}
