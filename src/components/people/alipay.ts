import { computed, shallowRef } from 'vue'
import { boundAlipay, unbindAlipay } from '@/calls/shop'
import { blankAlipay } from '@/model/wallet'
import { usePage } from '@/runtime/pages'
import { showTips } from '@/utils'
import { useSubmit } from '@/forms/submit'

/** The Alipay account that the store's money goes to, read anew whenever the page shows. */
export function useAlipay({ onUnbound, quiet }: { onUnbound?: () => void; quiet?: boolean } = {}) {
  const page = usePage()
  const alipayInfo = shallowRef(blankAlipay)

  async function load() {
    const answer = await boundAlipay()
    if ('data' in answer) alipayInfo.value = answer.data
    else if (!quiet) showTips(answer.failed)
  }
  page.onShow(load)

  const unbinding = useSubmit(unbindAlipay, {
    loading: true,
    toast: '解绑成功',
    onDone() {
      onUnbound?.()
      page.after(1500, load)
    },
  })

  return { alipayInfo, isBound: computed(() => alipayInfo.value.is_bind === 1), unbinding }
}
