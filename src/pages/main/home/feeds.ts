import { catalogueBrands } from '@/calls/car'
import { letterGroups, type LetterGroup } from '@/model/brand'
import { usePaging } from '@/runtime/ui'
import { useHome } from '@/store'

/** All brands of the catalogue in one response. Also reloads today's popular brands. */
export function useBrands() {
  const home = useHome()
  return usePaging<LetterGroup>(
    async () => {
      void home.getJinriPinpaiList()
      const answer = await catalogueBrands({ quiet: true })
      if ('failed' in answer) return answer
      const groups = letterGroups(answer.data)
      return { data: groups, total: groups.length }
    },
    { lazy: true },
  )
}
