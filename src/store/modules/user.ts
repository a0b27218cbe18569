import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { schoolCategories } from '@/calls/carSchool'
import { posterCategories, systemSettings } from '@/calls/index'
import type { SystemSettings } from '@/model/settings'
import { dataOf } from '@/runtime/answer'
import { storage } from '@/runtime/device'

/** The platform's settings and categories. */
export const useUser = defineStore('user', () => {
  const systemSet = shallowRef<Partial<SystemSettings>>({})
  const storeModelsRecommend = ref(0)

  const setSystemSet = (settings: Partial<SystemSettings>) => void (systemSet.value = settings)

  let pending: ReturnType<typeof systemSettings> | undefined
  async function updateSystemSet() {
    const request = (pending = systemSettings())
    const answer = await request
    if (pending === request) pending = undefined
    if ('data' in answer) setSystemSet(answer.data)
    return answer
  }
  /** Loads the settings if that failed at the start. */
  const settingsNow = async () =>
    Object.keys(systemSet.value).length > 0 ? { data: systemSet.value } : (pending ?? updateSystemSet())

  async function updateSchoolCategory() {
    const categories = dataOf(await schoolCategories())
    if (!categories) return
    storage.set('schoolCategory', [{ id: 0, name: '全部' }, ...categories.map(({ id, name }) => ({ id, name }))])
  }

  async function updatePosterCategory() {
    const categories = dataOf(await posterCategories())
    if (categories) storage.set('categoryList', categories)
  }

  return {
    systemSet,
    storeModelsRecommend,
    updateSystemSet,
    settingsNow,
    updateSchoolCategory,
    updateStoreModelsRecommend: (count: number) => void (storeModelsRecommend.value = count),
    logoutUser: () => void storage.set('accountID', ''),
    // No page of the app uses these: their names are kept for other programs.
    setSystemSet,
    updatePosterCategory,
  }
})
