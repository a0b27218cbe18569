import { execFile } from 'node:child_process'
import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, test } from '@playwright/test'
import { root } from '../../scripts/setup.mjs'

// Outside this runner, functions are compiled differently for the page, which no other journey would notice.
test('npm run look takes a screenshot of a page', async () => {
  const { outputDir } = test.info()
  await mkdir(outputDir, { recursive: true })
  const look = ['--import', 'tsx', join(root, 'scripts/look.ts'), '/pages/main/guide/guide']
  const { stdout } = await promisify(execFile)(process.execPath, look, { cwd: outputDir })
  expect(stdout).toContain('1 pages: look/main.png')
})
