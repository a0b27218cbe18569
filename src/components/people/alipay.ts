import { computed, shallowRef } from 'vue'
import { boundAlipay, unbindAlipay } from '@/calls/shop'
import { useConfirm } from '@/forms/confirm'
import { blankAlipay } from '@/model/wallet'
import { pushPage, usePage } from '@/runtime/pages'
import { withBusyButton } from '@/runtime/ui'
import { showTips } from '@/utils/system'

const UNBIND_QUESTION = { content: '是否确认解除绑定！', cancelText: '取 消', confirmText: '确 定' }

interface Options {
  /** Asks for confirmation before the account is unbound. */
  asks?: boolean
  onUnbound?: () => void
  quiet?: boolean
}

/** The Alipay account for withdrawals, reloaded whenever the page is shown. */
export function useAlipay({ asks, onUnbound, quiet }: Options = {}) {
  const page = usePage()
  const alipayInfo = shallowRef(blankAlipay)
  const isBound = computed(() => alipayInfo.value.is_bind === 1)
  const isKnown = computed(() => alipayInfo.value !== blankAlipay)
  /** Text shown instead of an account. */
  const noAccount = computed(() => (isKnown.value ? '未绑定' : '-'))
  let lastRequestId = 0
  let reading = Promise.resolve()

  async function read() {
    const requestId = ++lastRequestId
    const answer = await boundAlipay()
    if (requestId !== lastRequestId) return
    if ('data' in answer) alipayInfo.value = answer.data
    else if (!quiet) showTips(answer.failed)
  }
  const load = () => (reading = read())
  page.onShow(load)

  const unbinding = useConfirm(asks ? UNBIND_QUESTION : undefined, unbindAlipay, {
    destructive: true,
    loading: true,
    toast: '解绑成功',
    onDone: onUnbound,
    event: load,
  })

  /** Waits until the account has loaded, so that nobody binds it a second time. */
  async function bind() {
    await withBusyButton(reading)
    // The user may have left the page meanwhile.
    if (!page.visible.value) return
    if (isBound.value && alipayInfo.value.alipay_user_id) return
    void pushPage('/pages/mine/bindAlipay/bindAlipay')
  }

  return { alipayInfo, isBound, isKnown, noAccount, unbinding, bind }
}
