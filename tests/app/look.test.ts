import { execFile } from 'node:child_process'
import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, test } from '@playwright/test'
import { root } from '../../scripts/setup.mjs'

// Outside this runner its functions reach the page in another form, which a journey would not notice.
test('npm run look photographs a page', async () => {
  const { outputDir } = test.info()
  await mkdir(outputDir, { recursive: true })
  const look = ['--import', 'tsx', join(root, 'scripts/look.ts'), '/pages/main/guide/guide']
  const { stdout } = await promisify(execFile)(process.execPath, look, { cwd: outputDir })
  expect(stdout).toContain('1 pages: look/main.png')
})
