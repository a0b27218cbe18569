import type { Article } from '@/model/carSchool'
import { apps } from '@/runtime/device'
import { showTips, isAndroid } from '@/utils/system'
import { jumpToPage } from '@/utils/url'

/** Opens the app that an article links to, or the page where it can be installed. */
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

/** Actions of an article's button, by `jump_type`. */
export const jumps: Record<string, (article: Article) => unknown> = {
  url: ({ jump_address }) => jumpToPage({ url: jump_address, isCurrentProject: false }),
  intent: openApp,
  payload: openApp,
}
