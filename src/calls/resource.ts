import { brandsFrom } from '@/model/brand'
import { pageLike, recordLike } from '@/model/rows'
import { blankSource, blankSourceCounts } from '@/model/source'
import { get, read, readAnyway } from '@/utils/call'

const sourcesFrom = (sent: unknown) => pageLike(blankSource, sent)

/** A few cars on offer, for a page that shows no more. */
export const someSources = (query: object) => readAnyway(sourcesFrom, get('resource/list', query))
export const recommendedSources = (query: object) => readAnyway(sourcesFrom, get('resource/recommendList', query))

/** Times are Unix seconds. */
export const sourceCounts = (query: { startTime: number; endTime: number }) =>
  readAnyway((sent) => recordLike(blankSourceCounts, sent), get('resource/statistic', query))

/** The brands that are on offer. */
export const sourceBrands = () => read(brandsFrom, get('resource/getBrandList'))
