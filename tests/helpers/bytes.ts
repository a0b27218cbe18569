import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'

/** Limit for the first load on a new phone, in bytes. */
export const FIRST_LOAD = 190_000

/** Records every file that a page loads from now on, with its compressed size. */
export function watchBytes(page: Page): () => Promise<{ file: string; bytes: number }[]> {
  const loaded: Promise<{ file: string; bytes: number }>[] = []
  page.on('response', (response) => {
    const file = new URL(response.url()).pathname
    loaded.push(
      response.body().then(
        (body) => ({ file, bytes: gzipSync(body).length }),
        () => ({ file, bytes: 0 }),
      ),
    )
  })
  return () => Promise.all(loaded)
}
