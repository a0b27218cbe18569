import { askForRight } from '@/calls/subAccount'
import { useSubmit } from '@/forms/submit'
import { may } from '@/model/rights'
import { usePage } from '@/runtime/pages'
import { showModal } from '@/runtime/ui'
import { useJuser } from '@/store'
import { jumpToPage } from '@/utils'

/** For who recommends a model of his store or changes what is said of it; who lacks the right can ask his boss for it. */
export function useRecommending() {
  const page = usePage()
  const account = useJuser()
  const apply = useSubmit(() => askForRight('recommendModels'), { loading: true, toast: '申请完成,待店总确认' })

  let isAsking = false
  async function isAllowed() {
    if (may(account, 'recommendModels')) return true
    if (isAsking) return false
    isAsking = true
    const words = { content: '您当前无推荐车型权限', cancelColor: 'var(--hint)' }
    const answer = await page.here(showModal({ ...words, confirmText: '去申请', confirmColor: '#0084FD' }))
    isAsking = false
    if (answer === 'confirm') apply.run()
    return false
  }

  const open = (data: { type: 'add' } | { type: 'edit'; id: number }) =>
    jumpToPage({ url: '/pages/marketing/modelsRecommendForm/modelsRecommendForm', data })

  return {
    isAllowed,
    add: () => open({ type: 'add' }),
    async edit(id: number) {
      if (await isAllowed()) void open({ type: 'edit', id })
    },
  }
}
