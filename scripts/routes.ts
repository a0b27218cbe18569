import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { routes } from '../src/config/routes'
import { root } from './setup.mjs'

const isBuilt = (route: string) => existsSync(join(root, 'src', `${route}.vue`))

/** Pages that have a view of their own. The others share one that says they are being built. */
export const builtRoutes = routes.map(({ path }) => path).filter(isBuilt)
export const unbuiltRoutes = routes.map(({ path }) => path).filter((path) => !isBuilt(path))
