import { expect, test } from 'vitest'
import { routes } from './routes'

const sources = import.meta.glob<string>(['/src/**/*.{ts,vue}', '/server/**/*.ts', '!/**/*.{test,fixture,d}.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

/** Variables in an address match any text. */
const asPattern = (address: string) => new RegExp(`^${address.replace(/[?#].*$/, '').replace(/\$\{[^}]*\}/g, '.+')}$`)

test('every address in the sources has a route', () => {
  const paths = routes.map(({ path }) => path)
  const named = Object.entries(sources).flatMap(([file, text]) =>
    [...text.matchAll(/(['"`])(\/pages\/(?:\$\{[^}]*\}|[^'"`$\s])+)\1/g)].map(([, , address = '']) => ({
      file,
      address,
    })),
  )
  expect(named.length).toBeGreaterThan(200)
  expect(named.filter(({ address }) => !paths.some((path) => asPattern(address).test(path)))).toEqual([])
})
