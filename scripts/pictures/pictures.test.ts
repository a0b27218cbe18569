// @vitest-environment node
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { fileOf, pictures } from './table'

const sources = ['src', 'server'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue|css|json)$/.test(file) && !file.endsWith('.test.ts'))
    .map((file) => join(folder, file)),
)

test('every picture and font named in the sources exists', () => {
  const missing = sources.flatMap((file) => {
    const named = readFileSync(file, 'utf8').match(/[\w./-]*\bstatic\/[\w./-]+\.(png|jpg|gif|svg|ttf)\b/g) ?? []
    const own = named.filter((address) => !address.startsWith('//'))
    return own.filter((address) => !existsSync(join('public', address))).map((address) => `${file}: ${address}`)
  })
  expect(missing).toEqual([])
})

test('every picture in the table has been drawn', () => {
  expect(Object.keys(pictures).filter((address) => !existsSync(fileOf(address)))).toEqual([])
})
