import { expect, test } from 'vitest'
import { places, regions } from './regions'

test('every province belongs to one region and has its own square', () => {
  const provinces = regions.flatMap(({ province }) => province)
  expect(provinces).toHaveLength(34)
  expect([...provinces].sort()).toEqual(Object.keys(places).sort())
  expect(new Set(Object.values(places).map(([, ...at]) => at.join())).size).toBe(34)
})
