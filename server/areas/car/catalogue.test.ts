// @vitest-environment node
import { existsSync } from 'node:fs'
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../..'
import { brandIndex, type Brand } from './brands'
import { models } from './models'
import { phoneOf } from '../../people'

const server = await startServer()
const boss = server.world.known(phoneOf.boss)
const token = server.world.signIn(boss)
afterAll(() => server.close())

async function ask<Data>(path: string): Promise<Data> {
  const answer = await fetch(`${server.url}/apishop/${path}&my_token=${token}`)
  return ((await answer.json()) as { data: Data }).data
}

test('every car can be told apart, and every brand has its mark', () => {
  expect(new Set(models.map(({ id }) => id)).size).toBe(models.length)
  expect(new Set(models.map(({ fullname }) => fullname)).size).toBe(models.length)
  const marks = Object.values(brandIndex()).flatMap((group) => group.map(({ logo_image }) => logo_image))
  expect(marks.filter((mark) => !existsSync(`public${mark}`))).toEqual([])
})

test.each([
  ['resource/getBrandList', 'resource/seriesList', 'resource/list'],
  ['usedcar/getBrandList', 'usedcar/chexi', 'usedcar/resourceList'],
])('%s counts what its list shows', async (brands, series, list) => {
  const groups = Object.values(await ask<Record<string, Brand[]>>(`${brands}?`)).flat()
  for (const { id } of groups.filter((_, index) => index % 7 === 0)) {
    const rows = await ask<{ id: number; shop_resource_count: number }[]>(`${series}?pinpai_id=${id}`)
    const totals = rows.map(async (row) => (await ask<{ total: number }>(`${list}?chexi_id=${row.id}`)).total)
    expect(await Promise.all(totals)).toEqual(rows.map((row) => row.shop_resource_count))
  }
})
