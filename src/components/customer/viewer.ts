import { computed } from 'vue'
import type { Viewer } from '@/model/customer'
import { useJuser } from '@/store'

/** The signed-in user, as needed to check permissions for a record. */
export function useViewer() {
  const account = useJuser()
  return computed<Viewer>(() => ({ id: account.JuserInfo?.id ?? 0, isBoss: account.JisShopBoss }))
}
