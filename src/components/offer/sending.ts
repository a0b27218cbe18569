import { syncSource } from '@/calls/resource'
import { showFailure } from '@/forms/submit'
import type { Answer } from '@/runtime/answer'
import { emitEvent } from '@/runtime/bus'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import { showTips } from '@/utils/system'

interface Saved {
  id: number
}

/** Saves an offer and, with `isSynced`, shows it to private buyers. If the latter fails, the offer stays saved. */
export function useOfferSending() {
  const page = usePage()
  return async <Of extends Saved | undefined>(
    save: () => Promise<Answer<Of>>,
    toast: string,
    isSynced: boolean,
    onSaved?: () => void,
  ): Promise<Answer<Of>> => {
    showLoading()
    const saved = await save().finally(hideLoading)
    if ('failed' in saved || !saved.data) return saved
    onSaved?.()
    emitEvent('refreshSources', undefined)
    showTips(toast)
    if (!isSynced) return saved
    const synced = await syncSource(saved.data.id)
    if ('data' in synced) showTips('同步成功')
    else page.after(1500, () => showFailure(synced))
    return saved
  }
}
