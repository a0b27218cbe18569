import type { Article } from '@/model/carSchool'
import { apps } from '@/runtime/device'
import { jumpToPage, showTips } from '@/utils'
import { isAndroid } from '@/utils/system'

/** The app that an article names, or the page where it can be had. */
async function openApp(article: Article) {
  const app = { packageName: article.jump_address, scheme: article.jump_address_ios }
  const page = isAndroid() ? article.jump_address_noapp : article.jump_address_noapp_ios
  try {
    if (!apps.isInstalled(app)) return await apps.open(page)
    await apps.launch(app).catch(() => apps.open(page))
  } catch {
    showTips('暂时无法打开，请稍后重试')
  }
}

/** Where an article's button leads, by its `jump_type`. */
export const jumps: Record<string, (article: Article) => unknown> = {
  url: ({ jump_address }) => jumpToPage({ url: jump_address, isCurrentProject: false }),
  intent: openApp,
  payload: openApp,
}
