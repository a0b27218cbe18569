import { defineStore } from 'pinia'
import { ref } from 'vue'
import { storage } from '@/runtime/device'

const LONGEST = 10

/** What was searched for, newest first. */
export const useHistory = defineStore('history', () => {
  const historyList = ref(storage.list('history').map(String))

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
