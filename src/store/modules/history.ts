import { defineStore } from 'pinia'
import { ref, watch } from 'vue'
import { storage } from '@/runtime/device'
import { useJuser } from './Juser'

const LONGEST = 10

/** Search history, newest first. */
export const useHistory = defineStore('history', () => {
  const stored = () => storage.list('history').map(String)
  const historyList = ref(stored())
  watch(
    () => useJuser().JuserInfo?.id,
    () => (historyList.value = stored()),
  )

  function setHistoryList(list: string[]) {
    historyList.value = list
    storage.set('history', list)
  }

  /** An empty keyword clears the history. */
  function uploadHistoryList(keyword: string | []) {
    if (keyword.length === 0) return setHistoryList([])
    if (typeof keyword !== 'string' || !keyword.trim()) return
    setHistoryList([...new Set([keyword, ...historyList.value])].slice(0, LONGEST))
  }

  return { historyList, setHistoryList, uploadHistoryList }
})
