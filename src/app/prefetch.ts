import { networkType, savesData } from '@/runtime/device'
import { onIdle } from '@/runtime/idle'
import { preloadView } from '@/runtime/pages'
import { views } from './views'

/** Areas behind the tab pages, most visited first. */
const AREAS = ['management', 'common', 'client', 'marketing', 'shop', 'mine', 'usedcar']

/** Delay in milliseconds, so that the first page loads alone. */
const START_DELAY = 3000

/** Fetches the code of these areas while the phone is idle, so that their first page opens without waiting for it. */
export function prefetchAreas() {
  const routes = Object.keys(views)
  const waiting = AREAS.flatMap((area) => routes.find((route) => route.split('/')[2] === area) ?? [])
  const fetchNext = async () => {
    const route = waiting.shift()
    if (!route || savesData() || (await networkType()) === 'none') return
    await preloadView(route)
    onIdle(() => void fetchNext())
  }
  setTimeout(() => onIdle(() => void fetchNext()), START_DELAY)
}
