import { folder } from './folder'
import { createLocalPath } from './local-files'
import { ability } from './shell'

/** Private text files of the app. */
const run = folder('documents')

const read = ability('readFile', async (name: string): Promise<string> => {
  const text: unknown = await run('readonly', (folder) => folder.get(name))
  return typeof text === 'string' ? text : ''
})

export const files = {
  read,
  write: ability('writeFile', async (name: string, text: string): Promise<void> => {
    await run('readwrite', (folder) => folder.put(text, name))
  }),
  remove: ability('removeFile', (name: string): Promise<void> => run('readwrite', (folder) => folder.delete(name))),
  exists: async (name: string): Promise<boolean> => (await files.list()).includes(name),
  list: ability('listFiles', async (): Promise<string[]> =>
    (await run('readonly', (folder) => folder.getAllKeys())).map(String),
  ),
  /** Returns a local path for uploading the file. */
  path: ability('filePath', async (name: string): Promise<string> =>
    createLocalPath(new Blob([await read(name)]), name),
  ),
}
