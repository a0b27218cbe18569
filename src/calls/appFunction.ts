import { blankRelease } from '@/model/release'
import { recordLike } from '@/model/rows'
import { allAt } from '@/utils/call'

/** What each version of the app brought. */
export const releases = () => allAt((sent) => recordLike(blankRelease, sent), 'appFunction')
