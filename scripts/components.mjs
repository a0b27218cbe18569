// Global components, which views use without an import: the app's own, by their file names, and those of vant. The
// build resolves tags here; the type checker reads the same table from src/components.d.ts, which also lists the
// parameters of each page.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, dirname, join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import * as vant from 'vant'

const root = fileURLToPath(new URL('..', import.meta.url))
const src = join(root, 'src')
const componentFolders = ['runtime/ui', 'mvrUI/components', 'components']

const pascal = (name) => name.replace(/(^|-)(\w)/g, (_, _dash, letter) => letter.toUpperCase())

/** Maps tag names in PascalCase to files in src. */
function ownComponents() {
  const found = {}
  for (const folder of componentFolders) {
    for (const file of readdirSync(join(src, folder), { recursive: true })) {
      if (!file.endsWith('.vue')) continue
      const name = pascal(basename(file, '.vue'))
      if (found[name]) throw new Error(`Two components are called ${name}: ${found[name]} and ${folder}/${file}`)
      found[name] = join(folder, file)
    }
  }
  return found
}

/** Resolver for unplugin-vue-components. Reads the folders at each lookup, so that new files are found. */
export const ownComponentResolver = {
  type: 'component',
  resolve: (name) => {
    const file = ownComponents()[name]
    return file && { name: 'default', from: join(src, file) }
  },
}

const controls = join(root, 'node_modules/vant/es')

/** Style sheets of all vant components. A dev server that discovers one later reloads the whole app. */
export const controlStyles = readdirSync(controls)
  .filter((name) => existsSync(join(controls, name, 'style/index.mjs')))
  .map((name) => `vant/es/${name}/style/index`)

/**
 * Lists the parameters of each page, from `usePage<{ … }>()` in the page and in the components and modules that it uses
 * directly.
 */
function pageQueries() {
  const own = ownComponents()
  const isFile = (file) => file && existsSync(join(src, file))
  const read = (file) => readFileSync(join(src, file), 'utf8')
  const pages = [...read('config/routes.ts').matchAll(/^ {2}'\/(pages\/.+?)':/gm)].map(([, page]) => page)
  return pages
    .filter((page) => isFile(`${page}.vue`))
    .map((page) => {
      const text = read(`${page}.vue`)
      const tags = [...text.matchAll(/<([a-z-]+)/g)].map(([, tag]) => own[pascal(tag)])
      const imports = [...text.matchAll(/ from '(@|\.\.?)\/(.+?)(\.vue)?'/g)].map(
        ([, home, name, type = '.ts']) => join(home === '@' ? '' : join(dirname(page), home), name) + type,
      )
      const files = new Set([`${page}.vue`, ...tags, ...imports].filter(isFile))
      const queries = [...files].flatMap((file) => [...read(file).matchAll(/\busePage<(\{[^<>]*\})>/g)])
      return `    '/${page}': ${queries.map(([, query]) => query).join(' & ') || '{}'}`
    })
}

export function writeTypes() {
  const own = Object.entries(ownComponents()).map(
    ([name, file]) => `    ${name}: (typeof import('./${relative('.', file)}'))['default']`,
  )
  const vantComponents = Object.entries(vant)
    .filter(([name, value]) => /^[A-Z]/.test(name) && value?.name?.startsWith('van-'))
    .map(([name]) => `    Van${name}: (typeof import('vant'))['${name}']`)
  const text = `// Written by scripts/components.mjs.
export {}

declare module 'vue' {
  interface GlobalComponents {
${[...own, ...vantComponents].sort().join('\n')}
  }
}

declare module '@/utils/url' {
  interface PageQueries {
${pageQueries().join('\n')}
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
