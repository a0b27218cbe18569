import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { RunningServer } from '../../server'
import type { World } from '../../server/world'
import { queryString } from '../../src/utils/url/codec'

/** With which query the app itself opens pages, by their routes. A record in it stands for its JSON. */
export type Addresses = (world: World, origin: string) => Record<string, Record<string, unknown>>

const folder = join(import.meta.dirname, '../addresses')

/** Puts a route of the app to an address that shows something in this server's world. A route without a line stays as it is. */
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
