import type { Haibao, MaterialVideo } from '@/model/library'
import { emitEvent } from '@/runtime/bus'
import { goBack, usePage } from '@/runtime/pages'
import { trackEvent } from '@/utils/tracking'
import { jumpToPage } from '@/utils/url'

/** The page that receives the selection. */
const RECEIVER = 'kehuquan'

/**
 * Actions for tapping a poster or video. If the user is writing a customer post, the item is passed to that page,
 * which is `pagesBack` pages below. Otherwise, it is opened.
 */
export function useChosen(pagesBack: number) {
  const { from } = usePage<{ from?: string }>().query
  const isTaken = from === RECEIVER

  function choosePoster(poster: Haibao, more: { sort?: number } = {}) {
    if (isTaken) {
      emitEvent('selSucaikuImg', poster)
      return goBack(pagesBack)
    }
    void trackEvent('60007', { haibao_id: poster.id })
    const data = { item: JSON.stringify(poster), ...more }
    void jumpToPage({ url: '/pages/management/posterDetail/posterDetail', data })
  }

  function chooseVideo(video: MaterialVideo) {
    if (isTaken) {
      emitEvent('selSucaikuVideo', video)
      return goBack(pagesBack)
    }
    void trackEvent('20141', { videoID: video.id })
    void jumpToPage({ url: '/pages/usedcar/videoDetail/videoDetail', data: { videoID: video.id }, preview: video })
  }

  /** The search passes its selection to the same page. */
  const search = () =>
    jumpToPage({ url: '/pages/marketing/poster/search/search', ...(isTaken && { data: { from: RECEIVER } }) })

  return { choosePoster, chooseVideo, search }
}
