import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

const root = join(import.meta.dirname, '..')
const read = (path: string) => readFileSync(join(root, path), 'utf8')
const linesOf = (text: string) => text.split('\n').map((line) => line.trim())

test('code quoted in ARCHITECTURE.md matches its source files', () => {
  const text = read('ARCHITECTURE.md')
  const quotes = [...text.matchAll(/`([\w/.]+)`[^`\n]*:\n\n```\w+\n([^]*?)\n```/g)]
  expect(quotes).toHaveLength(text.match(/^```\w+$/gm)?.length ?? 0)

  const changed = quotes.flatMap(([, path = '', code = '']) => {
    const rest = linesOf(read(path))
    const isNext = (line: string) => rest.includes(line) && rest.splice(0, rest.indexOf(line) + 1)
    return linesOf(code).flatMap((line) => (!line || isNext(line) ? [] : `${path}: ${line}`))
  })
  expect(changed).toEqual([])
})

test('files named in ARCHITECTURE.md exist', () => {
  const named = [
    ...read('ARCHITECTURE.md').matchAll(/`((?:src|server|tests|scripts|phone|runtime|model|utils)\/[^`<]+)`/g),
  ]
  const isThere = (path: string) =>
    ['', 'src/'].some((room) => ['', '.ts'].some((ending) => existsSync(join(root, room + path + ending))))
  expect(named.map(([, path = '']) => path).filter((path) => !isThere(path))).toEqual([])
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
