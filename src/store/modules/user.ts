import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import type { Category, SystemSettings } from '@/model/settings'
import { storage } from '@/runtime/device'
import { isRecord } from '@/utils/record'
import { request } from '@/utils/request'

/** What the platform sets for everybody. */
export const useUser = defineStore('user', () => {
  const systemSet = shallowRef<Partial<SystemSettings>>({})
  const storeModelsRecommend = ref(0)

  const setSystemSet = (settings: Partial<SystemSettings>) => void (systemSet.value = settings)

  async function updateSystemSet() {
    const answer = await request<SystemSettings>({
      url: '/apishop/index/getSystemConfig',
      method: 'GET',
      noNeedToken: true,
    })
    if (isRecord(answer?.data)) setSystemSet(answer.data)
  }

  async function updateSchoolCategory() {
    const answer = await request<Category[]>({ url: '/apishop/carSchool/categoryList', method: 'GET' })
    if (!Array.isArray(answer?.data)) return
    storage.set('schoolCategory', [{ id: 0, name: '全部' }, ...answer.data.map(({ id, name }) => ({ id, name }))])
  }

  async function updatePosterCategory() {
    const answer = await request<{ list: Category[] }>({ url: '/apishop/index/posterTypeList', method: 'GET' })
    if (Array.isArray(answer?.data?.list)) storage.set('categoryList', answer.data.list)
  }

  return {
    systemSet,
    storeModelsRecommend,
    setSystemSet,
    updateSystemSet,
    updateSchoolCategory,
    updatePosterCategory,
    updateStoreModelsRecommend: (count: number) => void (storeModelsRecommend.value = count),
    logoutUser: () => void storage.set('accountID', ''),
  }
})
