import { folder } from './folder'
import { keepFile } from './local-files'
import { ability } from './shell'

/** The app's private folder of texts. */
const run = folder('documents')

const read = ability('readFile', async (name: string): Promise<string> => {
  const text: unknown = await run('readonly', (folder) => folder.get(name))
  return typeof text === 'string' ? text : ''
})

export const files = {
  /** The whole text; empty when there is no such file. */
  read,
  write: ability('writeFile', async (name: string, text: string): Promise<void> => {
    await run('readwrite', (folder) => folder.put(text, name))
  }),
  remove: ability('removeFile', (name: string): Promise<void> => run('readwrite', (folder) => folder.delete(name))),
  exists: async (name: string): Promise<boolean> => (await files.list()).includes(name),
  list: ability('listFiles', async (): Promise<string[]> =>
    (await run('readonly', (folder) => folder.getAllKeys())).map(String),
  ),
  /** Local path under which an upload finds the file. */
  path: ability('filePath', async (name: string): Promise<string> => keepFile(new Blob([await read(name)]), name)),
}
