import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Area } from './calls'

const folder = join(import.meta.dirname, 'areas')

/**
 * Returns the `calls` of every area, with the first segment of their paths. Areas are found by file name:
 * areas/<word>.ts, and any file in areas/<word>/ that exports `calls`, answer paths that begin with <word>.
 */
export async function areas(): Promise<[word: string, calls: Area][]> {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!\.test)\.ts$/.test(file),
  )
  const found: [word: string, calls: Area][] = []
  for (const file of files.sort()) {
    // One after the other: if two files import a third at the same time, Vitest can load it twice, with separate
    // state.
    const { calls } = (await import(pathToFileURL(join(folder, file)).href)) as { calls?: Area }
    if (calls) found.push([file.replace(/[\\/.].*/, ''), calls])
  }
  return found
}
