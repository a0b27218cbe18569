import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { routes } from '@/config/routes'
import { locationOf, pictureOf, tools } from './tools'

test('every tool leads to a page of the app and has its picture', () => {
  const pages = new Set(routes.map(({ path }) => path))
  const broken = [...tools.values()].filter(
    (tool) => !pages.has(locationOf(tool).replace(/[?].*/, '')) || !existsSync(`public${pictureOf(tool)}`),
  )
  expect(broken, 'They lack a page in config/routes, or a picture: npm run pictures -- tools').toEqual([])
})
