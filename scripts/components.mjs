// One table of the tags that any view may use without an import: the app's own components by their
// file names, and the ready-made controls of vant. The build looks tags up here; the type checker
// reads the same table as src/components.d.ts.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import * as vant from 'vant'

const root = fileURLToPath(new URL('..', import.meta.url))
const src = join(root, 'src')
const homes = ['runtime/ui', 'mvrUI/components', 'components']

const pascal = (name) => name.replace(/(^|-)(\w)/g, (_, _dash, letter) => letter.toUpperCase())

/** Tag name in PascalCase → file below src. */
function ownComponents() {
  const found = {}
  for (const home of homes) {
    for (const file of readdirSync(join(src, home), { recursive: true })) {
      if (!file.endsWith('.vue')) continue
      const name = pascal(basename(file, '.vue'))
      if (found[name]) throw new Error(`Two components are called ${name}: ${found[name]} and ${home}/${file}`)
      found[name] = join(home, file)
    }
  }
  return found
}

/** For unplugin-vue-components; read anew at each look-up, so that a new file counts at once. */
export const ownComponentResolver = {
  type: 'component',
  resolve: (name) => {
    const file = ownComponents()[name]
    return file && { name: 'default', from: join(src, file) }
  },
}

const controls = join(root, 'node_modules/vant/es')

/** All style sheets of the controls: a server that met one late would load the whole app anew. */
export const controlStyles = readdirSync(controls)
  .filter((name) => existsSync(join(controls, name, 'style/index.mjs')))
  .map((name) => `vant/es/${name}/style/index`)

export function writeTypes() {
  const own = Object.entries(ownComponents()).map(
    ([name, file]) => `    ${name}: (typeof import('./${relative('.', file)}'))['default']`,
  )
  const kit = Object.entries(vant)
    .filter(([name, value]) => /^[A-Z]/.test(name) && value?.name?.startsWith('van-'))
    .map(([name]) => `    Van${name}: (typeof import('vant'))['${name}']`)
  const text = `// Written by scripts/components.mjs.
export {}

declare module 'vue' {
  interface GlobalComponents {
${[...own, ...kit].sort().join('\n')}
  }
}
`
  const file = join(src, 'components.d.ts')
  let before = ''
  try {
    before = readFileSync(file, 'utf8')
  } catch {
    // first run
  }
  if (before !== text) writeFileSync(file, text)
}

if (process.argv[1] === fileURLToPath(import.meta.url)) writeTypes()
