import { built } from '../../scripts/build'

/** One build for all journeys: the app, and a stand with plain pages to push around. A build that is named is used. */
export default async function setup() {
  const removals = Object.entries({ APP: 'index.html', STAND: 'tests/stand/index.html' }).map(async ([name, page]) => {
    if (process.env[name]) return () => {}
    const { folder, remove } = await built(page)
    process.env[name] = folder
    return remove
  })
  const ends = await Promise.all(removals)
  return async () => {
    for (const end of ends) await end()
  }
}
