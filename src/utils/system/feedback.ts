import { showLoading as openLoading, showToast } from '@/runtime/ui'

export { hideLoading, previewImage, showModal, showToast } from '@/runtime/ui'

export const showTips = (text: string) => void (text && showToast({ title: text }))

/** Always covers the page, so that nothing is sent twice. */
export async function showLoading({ title }: { title?: string; mask?: boolean } = {}) {
  openLoading({ title: title || undefined })
}
