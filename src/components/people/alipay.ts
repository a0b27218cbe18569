import { computed, shallowRef } from 'vue'
import { usePage } from '@/runtime/pages'
import { ok } from '@/utils/answer'
import { request } from '@/utils/request'
import { useSubmit } from '@/utils/submit'
import { showTips } from '@/utils/system/feedback'

export interface AlipayInfo {
  /** 1 when an account is bound. */
  is_bind?: number | string
  nick_name?: string
  alipay_user_id?: string
}

/** The Alipay account that the store's money goes to, read anew whenever the page shows. */
export function useAlipay({ onUnbound }: { onUnbound?: () => void } = {}) {
  const page = usePage()
  const alipayInfo = shallowRef<AlipayInfo>({})

  async function load() {
    const answer = await request<AlipayInfo | null>({ url: '/apishop/shop/alipayInfo', method: 'GET' })
    if (ok(answer)) alipayInfo.value = answer.data ?? {}
    else if (answer?.message) showTips(answer.message)
  }
  page.onShow(load)

  const unbinding = useSubmit(() => request({ url: '/apishop/shop/alipayUnbound', method: 'POST' }), {
    loading: true,
    toast: '解绑成功',
    onDone() {
      onUnbound?.()
      page.after(1500, load)
    },
  })

  return { alipayInfo, isBound: computed(() => Number(alipayInfo.value.is_bind) === 1), unbinding }
}
