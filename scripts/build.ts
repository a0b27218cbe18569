import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { root } from './setup.mjs'

/** Builds the app, or a page that uses parts of it, into a folder of its own that goes with the process. */
export async function built(page = 'index.html'): Promise<{ folder: string; remove: () => Promise<void> }> {
  const folder = await mkdtemp(join(tmpdir(), 'dealer-app-'))
  await build({
    root,
    logLevel: 'error',
    build: {
      outDir: folder,
      emptyOutDir: true,
      reportCompressedSize: false,
      rolldownOptions: { input: join(root, page) },
    },
  })
  return { folder, remove: () => rm(folder, { recursive: true, force: true }) }
}
