import { BRIDGE, built } from '../../scripts/build'
import { installPackages } from '../../scripts/setup.mjs'

export const SERVER_ORIGIN = 'https://api.example.com'

const builds: Record<string, () => ReturnType<typeof built>> = {
  APP: () => built(),
  SHELL_APP: () => {
    installPackages('phone')
    // A phone's back end is on another origin than the app.
    return built('index.html', BRIDGE, { VITE_API_SERVER: SERVER_ORIGIN, VITE_SOCKET_SERVER: '/wss' })
  },
  HARNESS: () => built('tests/harness/index.html'),
}

/**
 * Builds the app once for all journeys: as usual, for a native shell, and as a harness with plain pages. Builds given
 * in the environment are used instead.
 */
export default async function setup() {
  const removals = Object.entries(builds).map(async ([name, build]) => {
    if (process.env[name]) return () => {}
    const { folder, remove } = await build()
    process.env[name] = folder
    return remove
  })
  const cleanups = await Promise.all(removals)
  return async () => {
    for (const end of cleanups) await end()
  }
}
