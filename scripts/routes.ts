import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { routes } from '../src/config/routes'
import { root } from './setup.mjs'

const isBuilt = (route: string) => existsSync(join(root, 'src', `${route}.vue`))

/** Routes with a view of their own. The others share a placeholder page. */
export const builtRoutes = routes.map(({ path }) => path).filter(isBuilt)
export const unbuiltRoutes = routes.map(({ path }) => path).filter((path) => !isBuilt(path))
