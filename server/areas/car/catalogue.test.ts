// @vitest-environment node
import { existsSync } from 'node:fs'
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../..'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { brandIndex, type Brand } from './brands'
import { models } from './models'

const server = await startServer()
afterAll(() => server.close())

const read = async <Data>(path: string) => (await request<Data>(server, phoneOf.boss, path)).data

test('models have unique ids and names, and every brand has a logo', () => {
  expect(new Set(models.map(({ id }) => id)).size).toBe(models.length)
  expect(new Set(models.map(({ fullname }) => fullname)).size).toBe(models.length)
  const marks = Object.values(brandIndex()).flatMap((group) => group.map(({ logo_image }) => logo_image))
  expect(marks.filter((mark) => !existsSync(`public${mark}`))).toEqual([])
})

test.each([
  ['resource/getBrandList', 'resource/seriesList', 'resource/list'],
  ['usedcar/getBrandList', 'usedcar/chexi', 'usedcar/resourceList'],
])('%s: the count of each series matches its list', async (brands, series, list) => {
  const groups = Object.values(await read<Record<string, Brand[]>>(brands)).flat()
  for (const { id } of groups.filter((_, index) => index % 7 === 0)) {
    const rows = await read<{ id: number; shop_resource_count: number }[]>(`${series}?pinpai_id=${id}`)
    const totals = rows.map(async (row) => (await read<{ total: number }>(`${list}?chexi_id=${row.id}`)).total)
    expect(await Promise.all(totals)).toEqual(rows.map((row) => row.shop_resource_count))
  }
})
