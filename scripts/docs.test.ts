import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

const root = join(import.meta.dirname, '..')
const read = (path: string) => readFileSync(join(root, path), 'utf8')
const linesOf = (text: string) => text.split('\n').map((line) => line.trim())

const guides = [
  'ARCHITECTURE.md',
  'server/README.md',
  'src/calls/README.md',
  'src/forms/README.md',
  'src/runtime/README.md',
  'tests/README.md',
]

test.each(guides)('code quoted in %s matches its source files', (guide) => {
  const text = read(guide)
  const quotes = [...text.matchAll(/`([\w/.]+)`[^`\n]*:\n\n```\w+\n([^]*?)\n```/g)]
  expect(quotes).toHaveLength(text.match(/^```\w+$/gm)?.length ?? 0)

  const changed = quotes.flatMap(([, path = '', code = '']) => {
    const rest = linesOf(read(path))
    const isNext = (line: string) => rest.includes(line) && rest.splice(0, rest.indexOf(line) + 1)
    return linesOf(code).flatMap((line) => (!line || isNext(line) ? [] : `${path}: ${line}`))
  })
  expect(changed).toEqual([])
})

test.each(guides)('files named in %s exist', (guide) => {
  const named = [...read(guide).matchAll(/`((?:src|server|tests|scripts|phone|runtime|model|utils)\/[^`<*]+)`/g)]
  const isThere = (path: string) =>
    ['', 'src/'].some((folder) => ['', '.ts'].some((ending) => existsSync(join(root, folder + path + ending))))
  expect(named.map(([, path = '']) => path).filter((path) => !isThere(path))).toEqual([])
})

/** Anchor of a heading, as on the usual Git hosts. */
const anchorOf = (heading: string) =>
  heading
    .toLowerCase()
    .replace(/[^\p{L}\p{N} -]/gu, '')
    .replaceAll(' ', '-')

test.each([...guides, 'README.md', 'src/components/README.md'])('links in %s lead to a page and a heading', (guide) => {
  const links = [...read(guide).matchAll(/\]\((?!https?:)([^)#]*)#?([^)]*)\)/g)]
  const broken = links.filter(([, path = '', anchor = '']) => {
    const target = path ? join(dirname(guide), path) : guide
    if (!existsSync(join(root, target))) return true
    const headings = [...read(target).matchAll(/^#+ (.*)$/gm)].map(([, heading = '']) => anchorOf(heading))
    return anchor !== '' && !headings.includes(anchor)
  })
  expect(broken.map(([link]) => link)).toEqual([])
})

test('each example page in the components README uses its component', () => {
  const rows = [...read('src/components/README.md').matchAll(/^\|.*?\| `(<?[\w-]+).*\| `([\w/.-]+)` +\|$/gm)]
  expect(rows.length).toBeGreaterThan(50)

  const wrong = rows.filter(([, name = '', page = '']) => {
    const folder = dirname(join(root, 'src', page))
    const files = existsSync(folder) ? readdirSync(folder).filter((file) => /(?<!\.test)\.(vue|ts)$/.test(file)) : []
    const use = new RegExp(name.startsWith('<') ? `${name}[\\s/>]` : `\\b${name}[(.<]`)
    return !files.some((file) => use.test(readFileSync(join(folder, file), 'utf8')))
  })
  expect(wrong.map(([row]) => row)).toEqual([])
})
