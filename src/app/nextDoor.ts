import { networkType, savesData } from '@/runtime/device'
import { onIdle } from '@/runtime/idle'
import { prepareView } from '@/runtime/pages'
import { views } from './views'

/** The areas behind the tabs, those that most taps lead to first. */
const ROOMS = ['management', 'common', 'client', 'marketing', 'shop', 'mine', 'usedcar']

/** Until then the first page has the line to itself. */
const AFTER = 3000

/** Fetches the code of the areas next door while the phone is idle, so that nobody waits for it at their doors. */
export function fetchRooms() {
  const routes = Object.keys(views)
  const doors = ROOMS.flatMap((room) => routes.find((route) => route.split('/')[2] === room) ?? [])
  const fetchNext = async () => {
    const door = doors.shift()
    if (!door || savesData() || (await networkType()) === 'none') return
    await prepareView(door)
    onIdle(() => void fetchNext())
  }
  setTimeout(() => onIdle(() => void fetchNext()), AFTER)
}
