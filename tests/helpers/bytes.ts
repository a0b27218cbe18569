import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'

/** What a new phone may have to load before it shows anything, in bytes. */
export const FIRST_LOAD = 190_000

/** Notes what a page loads from now on, each file with its size as it travels. */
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
