import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { RunningServer } from '../../server'
import type { World } from '../../server/world'
import { queryString } from '../../src/utils/url/codec'

/** Parameters with which the app itself opens pages, by route. Objects are passed as JSON. */
export type Addresses = (world: World, origin: string) => Record<string, Record<string, unknown>>

const folder = join(import.meta.dirname, '../addresses')

/**
 * Returns a function that adds parameters to a route, so that its page shows records of this server. Routes without
 * parameters stay as they are.
 */
export async function addressBook({ world, url }: RunningServer): Promise<(route: string) => string> {
  const found = readdirSync(folder).map(async (file) => {
    const { addresses } = (await import(pathToFileURL(join(folder, file)).href)) as { addresses: Addresses }
    return addresses(world, url)
  })
  const queries = new Map((await Promise.all(found)).flatMap(Object.entries<Record<string, unknown>>))
  const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : value)
  return (route) => {
    const query = Object.entries(queries.get(route) ?? {}).map(([key, value]) => [key, asText(value)])
    return query.length ? `${route}?${queryString(Object.fromEntries(query))}` : route
  }
}
