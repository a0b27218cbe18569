import { computed, shallowRef } from 'vue'
import { boundAlipay, unbindAlipay } from '@/calls/shop'
import { useSubmit } from '@/forms/submit'
import { blankAlipay } from '@/model/wallet'
import { pushPage, usePage } from '@/runtime/pages'
import { pressed } from '@/runtime/ui'
import { showTips } from '@/utils'

/** The Alipay account that the store's money goes to, read anew whenever the page shows. */
export function useAlipay({ onUnbound, quiet }: { onUnbound?: () => void; quiet?: boolean } = {}) {
  const page = usePage()
  const alipayInfo = shallowRef(blankAlipay)
  const isBound = computed(() => alipayInfo.value.is_bind === 1)
  let question = 0
  let reading = Promise.resolve()

  async function read() {
    const mine = ++question
    const answer = await boundAlipay()
    if (mine !== question) return
    if ('data' in answer) alipayInfo.value = answer.data
    else if (!quiet) showTips(answer.failed)
  }
  const load = () => (reading = read())
  page.onShow(load)

  const unbinding = useSubmit(unbindAlipay, { loading: true, toast: '解绑成功', onDone: onUnbound, leave: load })

  /** While it is being read, a bound account looks like none: nobody is to bind it a second time. */
  async function bind() {
    await page.here(pressed(reading))
    if (isBound.value && alipayInfo.value.alipay_user_id) return
    void pushPage('/pages/mine/bindAlipay/bindAlipay')
  }

  return { alipayInfo, isBound, unbinding, bind }
}
