import { askForRight } from '@/calls/subAccount'
import { useConfirm } from '@/forms/confirm'
import { may } from '@/model/rights'
import { useJuser } from '@/store'
import { jumpToPage } from '@/utils/url'

/** Opens the form to recommend one of the store's models. Users without permission can request it from their boss. */
export function useRecommending() {
  const account = useJuser()
  const apply = useConfirm(
    { content: '您当前无推荐车型权限', cancelColor: 'var(--hint)', confirmText: '去申请', confirmColor: '#0084FD' },
    () => askForRight('recommendModels'),
    { loading: true, toast: '申请完成,待店总确认' },
  )

  function checkPermission() {
    const isAllowed = may(account, 'recommendModels')
    if (!isAllowed) apply.run()
    return isAllowed
  }

  const open = (data: { type: 'add' } | { type: 'edit'; id: number }) =>
    jumpToPage({ url: '/pages/marketing/modelsRecommendForm/modelsRecommendForm', data })

  return {
    checkPermission,
    add: () => open({ type: 'add' }),
    edit(id: number) {
      if (checkPermission()) void open({ type: 'edit', id })
    },
  }
}
