import { showLoading as openLoading, showToast } from '@/runtime/ui'

export { hideLoading, previewImage, showModal, showToast } from '@/runtime/ui'

/** How the app says something short: a server's message, or what is missing in a form. */
export const showTips = (text: string) => void (text && showToast({ title: text }))

/** The indicator always covers the page, so that nothing is sent twice. */
export async function showLoading({ title }: { title?: string; mask?: boolean } = {}) {
  openLoading({ title: title || undefined })
}
