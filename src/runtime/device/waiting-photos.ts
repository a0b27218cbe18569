import { shallowReactive } from 'vue'
import { folder } from './folder'
import { createLocalPath, readFile } from './local-files'
import { ability } from './shell'

const run = folder('photos')
const MARK = 'photo:'
const DAY = 86400_000

/** Local paths by name, valid until the app closes. */
const paths = shallowReactive(new Map<string, string>())
const opening = new Map<string, Promise<string>>()

const store = ability('keepPhoto', async (name: string, path: string): Promise<void> => {
  const file = await readFile(path)
  await run('readwrite', (photos) => photos.put(file, name))
})
const open = ability('keptPhoto', async (name: string): Promise<string> => {
  const file: unknown = await run('readonly', (photos) => photos.get(name))
  return file instanceof Blob ? createLocalPath(file) : ''
})
const remove = ability('dropPhoto', (name: string): Promise<void> => run('readwrite', (photos) => photos.delete(name)))
const list = ability('keptPhotos', async (): Promise<string[]> =>
  (await run('readonly', (photos) => photos.getAllKeys())).map(String),
)

const isKept = (name: string) => name.startsWith(MARK)

function pathOf(name: string): Promise<string> {
  const known = paths.get(name)
  if (known !== undefined) return Promise.resolve(known)
  const pending = opening.get(name) ?? open(name).catch(() => '')
  opening.set(name, pending)
  void pending.then((path) => {
    opening.delete(name)
    if (!paths.has(name)) paths.set(name, path)
  })
  return pending
}

/**
 * Photos that wait in a form or for their upload, even across a restart. Local paths end with the app, so forms,
 * drafts and upload queues store the name that `keep` returns.
 */
export const waitingPhotos = {
  isKept,
  /** If the storage is full, the photo is lost when the app closes. */
  async keep(path: string): Promise<string> {
    const name = `${MARK}${Date.now()}-${crypto.getRandomValues(new Uint32Array(2)).join('')}`
    paths.set(name, path)
    await store(name, path).catch(() => {})
    return name
  },
  /** Returns the local path; empty if the photo is gone. */
  path: pathOf,
  /** Returns the URL to display for a value of a form. For a stored photo, it is empty until the photo is opened. */
  shown(name: string): string {
    if (!isKept(name)) return name
    void pathOf(name)
    return paths.get(name) ?? ''
  },
  async remove(name: string): Promise<void> {
    await remove(name).catch(() => {})
  },
  /** Deletes photos older than a day that nothing refers to: customers' papers must not stay on the phone. */
  async sweep(isNamed: (name: string) => boolean): Promise<void> {
    const old = (await list().catch(() => [])).filter((name) => Number(/\d+/.exec(name)?.[0]) < Date.now() - DAY)
    for (const name of old) if (!isNamed(name)) await waitingPhotos.remove(name)
  },
}
