import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { storage } from '@/runtime/device'

export const useErrorLog = defineStore('errorLog', () => {
  const logs = shallowRef<unknown[]>([])

  return {
    logs,
    addErrorLog(entry: unknown) {
      logs.value = [...logs.value, entry]
      storage.set('APP_ERROR_LOG', logs.value)
    },
    /** The stored copy is kept. */
    clearErrorLog: () => void (logs.value = []),
  }
})
