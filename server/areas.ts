import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Area } from './calls'

const folder = join(import.meta.dirname, 'areas')

/**
 * The calls of every area, with the first word of their paths. An area is found by its place: each file below
 * areas/<word>/ that exports `calls` answers some of them, and so does areas/<word>.ts.
 */
export async function areas(): Promise<[word: string, calls: Area][]> {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!\.test)\.ts$/.test(file),
  )
  const found: [word: string, calls: Area][] = []
  for (const file of files.sort()) {
    // One after the other: Vitest can load a file twice that two others ask for at once, and then has its state twice.
    const { calls } = (await import(pathToFileURL(join(folder, file)).href)) as { calls?: Area }
    if (calls) found.push([file.replace(/[\\/.].*/, ''), calls])
  }
  return found
}
