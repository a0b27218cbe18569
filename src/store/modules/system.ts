import { defineStore } from 'pinia'
import { computed, shallowRef, type ShallowRef } from 'vue'
import { config } from '@/config'
import { letterGroups, type BrandsByLetter, type LetterGroup } from '@/model/brand'
import { storage } from '@/runtime/device'
import { hideLoading, showLoading } from '@/runtime/ui'
import { request } from '@/utils/request'

/** Ids with less than two letters: the chat server could mistake one phone for another. */
const weakId = /^\d+.?\d*$/

function newId(): string {
  const tail = Math.random().toString(36).slice(2).padStart(10, '0').slice(-10)
  const id = `${Math.floor(Date.now() / 1000)}${tail}`
  return weakId.test(id) ? newId() : id
}

const loadBrands = async (url: string): Promise<BrandsByLetter | undefined> => {
  const answer = await request<BrandsByLetter>({ url, method: 'GET' })
  return answer?.code === 0 && answer.data ? answer.data : undefined
}

/** This phone's id, and the brands that the pickers offer. */
export const useSystem = defineStore('system', () => {
  const findcarPinpai = shallowRef<LetterGroup[]>([])
  const sourcecarPinpai = shallowRef<LetterGroup[]>([])
  const usedcarPinpai = shallowRef<LetterGroup[]>([])
  const carPinpai = shallowRef<LetterGroup[]>([])
  const pinpaiList = shallowRef<BrandsByLetter>({})

  const updateGroups = async (groups: ShallowRef<LetterGroup[]>, url: string) => {
    const brands = await loadBrands(url)
    if (brands) groups.value = letterGroups(brands)
  }

  const updateMarket = async (groups: ShallowRef<LetterGroup[]>, url: string) => {
    showLoading()
    await updateGroups(groups, url)
    hideLoading()
  }

  return {
    version: config.APP_VERSION,
    /** Stays empty: the phone tells about itself through `systemInfo` of runtime/device. */
    systemInfo: {},
    findcarPinpai,
    sourcecarPinpai,
    usedcarPinpai,
    carPinpai,
    pinpaiList,
    brandData: computed(() => Object.keys(pinpaiList.value)),
    updateClientIMEI() {
      const id = storage.text('clientIMEI')
      if (!id || weakId.test(id)) storage.set('clientIMEI', newId())
    },
    updateFindcarPinpai: () => updateMarket(findcarPinpai, '/apishop/xunche/getBrand'),
    updateSourcecarPinpai: () => updateMarket(sourcecarPinpai, '/apishop/resource/getBrandList'),
    updateUsedcarPinpai: () => updateMarket(usedcarPinpai, '/apishop/usedcar/getBrandList'),
    updateCarPinpai: () => updateGroups(carPinpai, '/apishop/car/pinpaiList'),
    async updatePinpaiList() {
      pinpaiList.value = (await loadBrands('/apishop/car/pinpaiList')) ?? pinpaiList.value
    },
  }
})
