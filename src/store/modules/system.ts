import { defineStore } from 'pinia'
import { computed, shallowRef, type ShallowRef } from 'vue'
import { sourceBrands } from '@/calls/resource'
import { wantedCarBrands } from '@/calls/xunche'
import { config } from '@/config'
import { letterGroups, type BrandsByLetter, type LetterGroup } from '@/model/brand'
import type { Answer } from '@/runtime/answer'
import { storage } from '@/runtime/device'

/** Ids with fewer than two letters: the chat server may confuse them. */
const weakId = /^\d+.?\d*$/

function newId(): string {
  const tail = Math.random().toString(36).slice(2).padStart(10, '0').slice(-10)
  const id = `${Math.floor(Date.now() / 1000)}${tail}`
  return weakId.test(id) ? newId() : id
}

type Brands = Promise<Answer<BrandsByLetter>>

/** Imported on demand, to keep the catalogue out of the start bundle. */
const withImportError = (response: Brands): Brands => response.catch(() => ({ failed: '加载失败' }))
const catalogueBrands = () => withImportError(import('@/calls/car').then((calls) => calls.catalogueBrands()))
const usedCarBrands = () => withImportError(import('@/calls/usedcar').then((calls) => calls.usedCarBrands()))

/** The phone's id, and the brands for the pickers. */
export const useSystem = defineStore('system', () => {
  const findcarPinpai = shallowRef<LetterGroup[]>([])
  const sourcecarPinpai = shallowRef<LetterGroup[]>([])
  const usedcarPinpai = shallowRef<LetterGroup[]>([])
  const carPinpai = shallowRef<LetterGroup[]>([])
  const pinpaiList = shallowRef<BrandsByLetter>({})

  /** Keeps the old brands until the new ones arrive. Returns the error message, if any. */
  const updateGroups = async (groups: ShallowRef<LetterGroup[]>, response: Brands): Promise<string> => {
    const answer = await response
    if ('failed' in answer) return answer.failed
    const brands = letterGroups(answer.data)
    // Avoids redrawing a long list when nothing has changed.
    if (JSON.stringify(brands) !== JSON.stringify(groups.value)) groups.value = brands
    return ''
  }

  return {
    version: config.APP_VERSION,
    /** Always empty: use `systemInfo` of runtime/device. */
    systemInfo: {},
    findcarPinpai,
    sourcecarPinpai,
    usedcarPinpai,
    carPinpai,
    pinpaiList,
    updateClientIMEI() {
      const id = storage.text('clientIMEI')
      if (!id || weakId.test(id)) storage.set('clientIMEI', newId())
    },
    updateFindcarPinpai: () => updateGroups(findcarPinpai, wantedCarBrands()),
    updateSourcecarPinpai: () => updateGroups(sourcecarPinpai, sourceBrands()),
    updateUsedcarPinpai: () => updateGroups(usedcarPinpai, usedCarBrands()),
    updateCarPinpai: () => updateGroups(carPinpai, catalogueBrands()),
    async updatePinpaiList() {
      const answer = await catalogueBrands()
      if ('data' in answer) pinpaiList.value = answer.data
      return answer
    },
    // No page of the app uses this: its name is kept for other programs.
    brandData: computed(() => Object.keys(pinpaiList.value)),
  }
})
