// Runs all checks that a change must pass. Stops at the first that fails.
import { spawn } from 'node:child_process'
import { stripVTControlCharacters } from 'node:util'
import { installBrowser, installPackages, root } from './setup.mjs'

process.chdir(root)
installPackages()
installPackages('phone')
await installBrowser()
// Types of the global components, read by the type checker.
;(await import('./components.mjs')).writeTypes()

const counts = { passed: 0, failed: 0 }
const running = new Set()

/** Adds up the totals that both test runners print. */
function count(output) {
  for (const [line] of output.matchAll(/^ *(Tests|\d+ (passed|failed)).*/gm)) {
    for (const [, number, result] of line.matchAll(/(\d+) (passed|failed)/g)) counts[result] += Number(number)
  }
}

const { isTTY, columns } = process.stdout
const look = isTTY ? { FORCE_COLOR: '1', PLAYWRIGHT_FORCE_TTY: `${columns}` } : { NO_COLOR: '1' }

/** Runs a step and prints its output only if it fails. Long steps print as they run. */
function step(name, command, { isLong = false } = {}) {
  const begun = Date.now()
  const child = spawn('npx', command.split(' '), {
    env: { ...process.env, ...look },
    shell: process.platform === 'win32',
    detached: process.platform !== 'win32',
  })
  running.add(child)
  let output = ''
  for (const stream of [child.stdout, child.stderr])
    stream.setEncoding('utf8').on('data', (text) => {
      output += text
      if (isLong) process.stdout.write(text)
    })
  return new Promise((resolve) => {
    child.on('close', (code) => {
      if (!running.delete(child)) return
      count(stripVTControlCharacters(output))
      const seconds = Math.round((Date.now() - begun) / 1000)
      if (code === 0) {
        console.log(`✓ ${name} (${seconds} s)`)
        return resolve()
      }
      if (!isLong) console.log(output.trim())
      console.log(`\n✗ ${name} (${seconds} s)`)
      finish(1)
    })
  })
}

function finish(code) {
  for (const child of running) end(child)
  running.clear()
  console.log(`\n${counts.passed} passed, ${counts.failed} failed`)
  process.exit(code)
}

/** Ends a step together with its child processes. */
function end(child) {
  try {
    process.kill(process.platform === 'win32' ? child.pid : -child.pid)
  } catch {
    // The step has already ended.
  }
}
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => finish(1))

await Promise.all([
  step('types', 'vue-tsc --noEmit'),
  step('lint', 'eslint . --max-warnings 0'),
  step('format', 'prettier --check --log-level warn .'),
  step('rules', 'vitest run --reporter=dot'),
])
await step('journeys', `playwright test${isTTY ? ' --reporter=line' : ''}`, { isLong: true })
finish(0)
