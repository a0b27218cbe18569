import { BRIDGE, built } from '../../scripts/build'
import { installPackages } from '../../scripts/setup.mjs'

export const ELSEWHERE = 'https://api.example.com'

const builds: Record<string, () => ReturnType<typeof built>> = {
  APP: () => built(),
  SHELL_APP: () => {
    installPackages('phone')
    // The back end of a phone stands at another address than the app.
    return built('index.html', BRIDGE, { VITE_API_SERVER: ELSEWHERE, VITE_SOCKET_SERVER: '/wss' })
  },
  STAND: () => built('tests/stand/index.html'),
}

/**
 * One build for all journeys: the app, the same as a native shell starts it, and a stand with plain pages to push around.
 * A build that is named is used.
 */
export default async function setup() {
  const removals = Object.entries(builds).map(async ([name, build]) => {
    if (process.env[name]) return () => {}
    const { folder, remove } = await build()
    process.env[name] = folder
    return remove
  })
  const ends = await Promise.all(removals)
  return async () => {
    for (const end of ends) await end()
  }
}
