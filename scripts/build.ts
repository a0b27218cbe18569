import { createHash } from 'node:crypto'
import { cp, mkdir, mkdtemp, readdir, readFile, rename, rm, stat, utimes, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { build, type Plugin } from 'vite'
import { root } from './setup.mjs'

const cache = join(root, 'node_modules/.cache/app')
const HOUR = 3600_000

const MAIN = '/src/main.ts'

type Settings = Record<string, string>

/** Entry of the native app: sets up the bridge to the phone, then starts the app. */
export const BRIDGE = '/phone/bridge.ts'

/**
 * Builds the app, or a page that uses parts of it, and copies it to a temporary folder. The build is cached until
 * something changes. `settings` such as VITE_API_SERVER override the environment.
 */
export async function built(
  page = 'index.html',
  entry = MAIN,
  settings: Settings = {},
): Promise<{ folder: string; remove: () => Promise<void> }> {
  const last = join(cache, await fingerprint(page, entry, settings))
  const now = new Date()
  await utimes(last, now, now).catch(() => buildInto(last, page, entry, settings))
  const folder = await mkdtemp(join(tmpdir(), 'dealer-app-'))
  await cp(last, folder, { recursive: true })
  return { folder, remove: () => rm(folder, { recursive: true, force: true }) }
}

const startWith = (entry: string): Plugin => ({
  name: 'start-with',
  transformIndexHtml: { order: 'pre', handler: (page) => page.replace(MAIN, entry) },
})

async function buildInto(target: string, page: string, entry: string, settings: Settings) {
  await mkdir(cache, { recursive: true })
  const folder = await mkdtemp(join(cache, 'new-'))
  await build({
    root,
    logLevel: 'error',
    plugins: [startWith(entry)],
    define: Object.fromEntries(
      Object.entries(settings).map(([name, value]) => [`import.meta.env.${name}`, JSON.stringify(value)]),
    ),
    build: {
      outDir: folder,
      emptyOutDir: true,
      reportCompressedSize: false,
      rolldownOptions: { input: join(root, page) },
    },
  })
  await compress(folder)
  // Another process may have finished the same build first.
  await rename(folder, target).catch(() => rm(folder, { recursive: true }))
  await forgetOld()
}

/** Adds a gzipped copy of each text file, for slow connections. */
async function compress(folder: string) {
  const texts = (await readdir(folder, { recursive: true })).filter((file) => /\.(js|css|html)$/.test(file))
  await Promise.all(
    texts.map(async (file) => writeFile(join(folder, `${file}.gz`), gzipSync(await readFile(join(folder, file))))),
  )
}

/** Removes cached builds. Recent ones may still be in use by another process. */
async function forgetOld() {
  for (const name of await readdir(cache)) {
    const folder = join(cache, name)
    const used = await stat(folder).catch(() => null)
    if (used && Date.now() - used.mtimeMs > HOUR) await rm(folder, { recursive: true, force: true })
  }
}

/** Returns a hash of everything that a build depends on: sources, settings and packages. */
async function fingerprint(page: string, entry: string, own: Settings): Promise<string> {
  const folders = ['src', 'public', 'scripts', ...(page.includes('/') ? [dirname(page)] : [])]
  const flat = ['.', ...(entry === MAIN ? [] : [dirname(entry)])]
  const found = await Promise.all([
    ...flat.map((folder) => filesIn(folder, false)),
    ...folders.map((folder) => filesIn(folder)),
  ])
  const files = found.flat().filter((file) => !/\.(md|test\.ts|d\.ts)$/.test(file))
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'))
  const hash = createHash('sha256').update(JSON.stringify([page, entry, own, settings.sort()]))
  for (const file of [...files.sort(), join(root, 'node_modules/.package-lock.json')]) {
    hash.update(file).update(await readFile(file))
  }
  return hash.digest('hex').slice(0, 16)
}

async function filesIn(folder: string, recursive = true): Promise<string[]> {
  const entries = await readdir(join(root, folder), { recursive, withFileTypes: true })
  return entries.filter((entry) => entry.isFile()).map(({ parentPath, name }) => join(parentPath, name))
}
