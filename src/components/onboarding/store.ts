import { createStore } from '@/calls/auth'
import { useSubmit } from '@/forms/submit'
import { missing } from '@/model/missing'
import type { NewStore } from '@/model/store'
import { switchTab } from '@/runtime/pages'
import { useJuser } from '@/store'
import { showTips } from '@/utils/system'
import { forgetSteps } from './step'

export type StoreKind = Pick<NewStore, 'is_resource' | 'shop_type'>
export type StoreForm = NewStore

export const noKind: StoreKind = { is_resource: '', shop_type: '' }

/** The request body, with its fields in this order. */
export const emptyStore: StoreForm = {
  ...noKind,
  name: '',
  id_card: '',
  enterprise_name: '',
  id_card_front_image: '',
  id_card_back_image: '',
  enterprise_phone: '',
  license_number: '',
  license_image: '',
  zhenmen_image: '',
}

export const kindError = (kind: StoreKind) =>
  missing(kind, {
    is_resource: '请选择公司类型',
    shop_type: ({ is_resource, shop_type }) => is_resource === 0 && shop_type === '' && '请选择公司类型',
  })

export function useStoreOpening(store: StoreForm) {
  const account = useJuser()

  async function open(_: { unnamed?: boolean } = {}) {
    const answer = await createStore(store)
    if ('failed' in answer) return answer
    showTips(answer.message ?? '')
    await account.JupdateUserInfo()
    return answer
  }

  return useSubmit(open, {
    check: ({ unnamed } = {}) => missing(store, unnamed ? {} : { enterprise_name: '请输入企业名称' }),
    loading: true,
    onDone: forgetSteps,
    toast: ({ message }) => message,
    leave() {
      // The server may have ended the new session already.
      if (!account.Jtoken) return
      account.setJisLogin(true)
      void switchTab('/pages/main/message/message')
    },
  })
}
