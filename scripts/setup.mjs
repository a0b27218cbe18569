// What a fresh machine lacks. Plain Node: it runs before anything is installed.
import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

const packagesIn = (file) => {
  try {
    return JSON.parse(readFileSync(join(root, file), 'utf8')).packages
  } catch {
    return undefined
  }
}

/** Installs the packages that package-lock.json names, unless they are there already. */
export function installPackages() {
  const installed = packagesIn('node_modules/.package-lock.json')
  const wanted = Object.entries(packagesIn('package-lock.json') ?? {}).filter(
    ([path, { optional }]) => path && !optional,
  )
  if (installed && wanted.every(([path, { version }]) => installed[path]?.version === version)) return
  console.log('正在安装依赖，第一次需要几分钟…')
  const npm = [installed ? 'install' : 'ci', '--no-audit', '--no-fund', '--loglevel=error']
  const { status } = spawnSync('npm', npm, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' })
  if (status !== 0) {
    console.error('依赖没有装好，请检查网络后再试。')
    process.exit(1)
  }
}
