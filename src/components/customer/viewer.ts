import { computed } from 'vue'
import type { Viewer } from '@/model/customer'
import { useJuser } from '@/store'

/** The signed-in account, as the rights over a record ask for it. */
export function useViewer() {
  const account = useJuser()
  return computed<Viewer>(() => ({ id: account.JuserInfo?.id ?? 0, isBoss: account.JisShopBoss }))
}
