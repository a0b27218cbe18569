// Installs what a new machine lacks. Plain Node, as it runs before any package is installed.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

function run(command, args, reason) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' })
  if (status === 0) return
  console.error(reason)
  process.exit(1)
}

/**
 * Runs apt-get. Waits while another program holds its lock, which is common on new machines. A failure ends the setup
 * with `reason`; without a reason, it is ignored.
 */
async function apt(args, reason) {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive', LC_ALL: 'C' }
  for (let waits = false; ; waits = true) {
    const { status, stderr } = spawnSync('apt-get', args, {
      env,
      encoding: 'utf8',
      stdio: ['ignore', 'inherit', 'pipe'],
    })
    if (status === 0) return
    if (!/Could not get lock|locked by another process/.test(stderr)) {
      if (!reason) return
      console.error(`${stderr}\n${reason}`)
      process.exit(1)
    }
    if (!waits) console.log('另一个程序正在安装软件，等它结束后继续…')
    await wait(3000)
  }
}

const packagesIn = (file) => {
  try {
    return JSON.parse(readFileSync(join(root, file), 'utf8')).packages
  } catch {
    return undefined
  }
}

/** Installs the packages of a folder's package-lock.json unless they are installed already. */
export function installPackages(folder = '.') {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`需要 Node.js 20.19 或更新的版本，现在是 ${process.versions.node}。`)
    process.exit(1)
  }
  const installed = packagesIn(`${folder}/node_modules/.package-lock.json`)
  const wanted = Object.entries(packagesIn(`${folder}/package-lock.json`)).filter(
    ([path, { optional }]) => path && !optional,
  )
  if (installed && wanted.every(([path, { version }]) => installed[path]?.version === version)) return
  console.log('正在安装依赖，第一次需要几分钟…')
  const npmArgs = [installed ? 'install' : 'ci', '--prefix', folder, '--no-audit', '--no-fund', '--loglevel=error']
  run('npm', npmArgs, '依赖没有装好，请检查网络后再试。')
}

// `node scripts/setup.mjs phone`, for commands that need no more than a folder's packages.
if (process.argv[1] === fileURLToPath(import.meta.url)) installPackages(process.argv[2])

// The headless shell does less than half the work of a full browser.
const SHELL = 'chromium-headless-shell'
const names = [SHELL, 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** Returns the path of an installed browser. CHROMIUM overrides it. */
export function chromiumPath() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync)
}

const mayInstall = existsSync('/etc/debian_version') && process.getuid?.() === 0
const INSTALL = ['install', '-y', '-qq', '--no-install-recommends']

/** Installs the browser for the journeys, and a Chinese font. */
export async function installBrowser() {
  const { chromium } = await import('@playwright/test')
  const noBrowser = !chromiumPath() && !existsSync(chromium.executablePath())
  const noFont = process.platform === 'linux' && !spawnSync('fc-list', [':lang=zh']).stdout?.length
  if (!noBrowser && !noFont) return installShell()
  console.log('正在安装测试用的浏览器和中文字体…')
  if (mayInstall) {
    await apt(['update', '-qq'], '无法更新软件包列表。')
    const browser = spawnSync('apt-cache', ['show', SHELL]).stdout?.length ? SHELL : 'chromium'
    const missing = [...(noBrowser ? [browser] : []), ...(noFont ? ['fontconfig', 'fonts-noto-cjk'] : [])]
    await apt([...INSTALL, ...missing], '浏览器没有装好。')
    await installShell()
  } else if (noBrowser) {
    run('npx', ['playwright', 'install', 'chromium'], '浏览器没有装好，可以用 CHROMIUM 指定一个已有的。')
  }
}

/** Adds the faster headless shell to a machine with a full browser, if the system offers it. */
async function installShell() {
  const isOffered = mayInstall && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))
  if (!isOffered || process.env.CHROMIUM || chromiumPath()?.endsWith(SHELL)) return
  console.log('正在安装更快的测试浏览器…')
  await apt(['update', '-qq'])
  await apt([...INSTALL, SHELL])
}
