import { shallowReactive } from 'vue'
import { folder } from './folder'
import { keepFile, readFile } from './local-files'
import { ability } from './shell'

const run = folder('photos')
const MARK = 'photo:'
const DAY = 86400_000

/** Where each photo can be seen and sent from, as long as the app runs. */
const paths = shallowReactive(new Map<string, string>())
const opening = new Map<string, Promise<string>>()

const store = ability('keepPhoto', async (name: string, path: string): Promise<void> => {
  const file = await readFile(path)
  await run('readwrite', (photos) => photos.put(file, name))
})
const open = ability('keptPhoto', async (name: string): Promise<string> => {
  const file: unknown = await run('readonly', (photos) => photos.get(name))
  return file instanceof Blob ? keepFile(file) : ''
})
const remove = ability('dropPhoto', (name: string): Promise<void> => run('readwrite', (photos) => photos.delete(name)))
const list = ability('keptPhotos', async (): Promise<string[]> =>
  (await run('readonly', (photos) => photos.getAllKeys())).map(String),
)

const isKept = (name: string) => name.startsWith(MARK)

function pathOf(name: string): Promise<string> {
  const known = paths.get(name)
  if (known !== undefined) return Promise.resolve(known)
  const coming = opening.get(name) ?? open(name).catch(() => '')
  opening.set(name, coming)
  void coming.then((path) => {
    opening.delete(name)
    if (!paths.has(name)) paths.set(name, path)
  })
  return coming
}

/**
 * Photos that wait for their form or their sending, also through a restart. A local path ends with the app; the name that
 * `keep` gives does not, and stands in forms, drafts and lists of what is to be sent.
 */
export const waitingPhotos = {
  isKept,
  /** On a phone without room it lasts as long as the app runs. */
  async keep(path: string): Promise<string> {
    const name = `${MARK}${Date.now()}-${crypto.getRandomValues(new Uint32Array(2)).join('')}`
    paths.set(name, path)
    await store(name, path).catch(() => {})
    return name
  },
  /** Its local path; nothing once it is gone. */
  path: pathOf,
  /** For views: the address of whatever stands in a form, as soon as it is known. */
  shown(name: string): string {
    if (!isKept(name)) return name
    void pathOf(name)
    return paths.get(name) ?? ''
  },
  async drop(name: string): Promise<void> {
    await remove(name).catch(() => {})
  },
  /** Papers of customers don't stay on the phone once nothing names them any more. */
  async sweep(isNamed: (name: string) => boolean): Promise<void> {
    const old = (await list().catch(() => [])).filter((name) => Number(/\d+/.exec(name)?.[0]) < Date.now() - DAY)
    for (const name of old) if (!isNamed(name)) await waitingPhotos.drop(name)
  },
}
