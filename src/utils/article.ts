import { config } from '@/config'
import { jumpToPage } from './url'

export const openArticle = (id: number, title: string) =>
  void jumpToPage({
    url: '/pages/common/parse/parse',
    data: { weburl: `${config.ARTICLE_URL}?article_id=${id}`, title },
  })
