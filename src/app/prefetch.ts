import { networkType, savesData } from '@/runtime/device'
import { onIdle } from '@/runtime/idle'
import { prepareView } from '@/runtime/pages'
import { views } from './views'

/** The areas behind the tabs, those that most taps lead to first. */
const AREAS = ['management', 'common', 'client', 'marketing', 'shop', 'mine', 'usedcar']

/** Until then the first page has the network to itself. */
const AFTER = 3000

/** Fetches the code of these areas while the phone is idle, so that their first page opens without waiting for it. */
export function prefetchAreas() {
  const routes = Object.keys(views)
  const waiting = AREAS.flatMap((area) => routes.find((route) => route.split('/')[2] === area) ?? [])
  const fetchNext = async () => {
    const route = waiting.shift()
    if (!route || savesData() || (await networkType()) === 'none') return
    await prepareView(route)
    onIdle(() => void fetchNext())
  }
  setTimeout(() => onIdle(() => void fetchNext()), AFTER)
}
