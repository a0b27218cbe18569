import { expect, test, vi } from 'vitest'
import { runAsEvent } from '../bus'
import { notice } from './feedback'
import { usePaging, type PageQuery, type Rows } from './paging'

interface Car {
  id: number
  price: number
}

const car = (id: number, price = 0): Car => ({ id, price })
const cars = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => car(from + i))
const ids = (rows: readonly Car[]) => rows.map(({ id }) => id)

/** A server with a list that can change, and a connection that can fail. */
function server(rows: Car[]) {
  const state = { rows, broken: false, asked: [] as number[] }
  const ask = async ({ page, limit }: PageQuery): Promise<Rows<Car>> => {
    state.asked.push(page)
    if (state.broken) return { failed: '网络不可用' }
    return { data: state.rows.slice((page - 1) * limit, page * limit), total: state.rows.length }
  }
  return Object.assign(state, { ask })
}

const settled = () => new Promise((resolve) => setTimeout(resolve))

test('a list loads page by page until every row is there', async () => {
  const shop = server(cars(1, 25))
  const list = usePaging(shop.ask)
  expect(list).toMatchObject({ answered: false, loading: true })
  await settled()
  expect(list).toMatchObject({ answered: true, loading: false, complete: false, total: 25 })
  await Promise.all([list.next(), list.next()])
  await list.next()
  await list.next()
  expect(ids(list.rows)).toEqual(ids(cars(1, 25)))
  expect(list.complete).toBe(true)
  expect(shop.asked).toEqual([1, 2, 3])
})

test('a page that fails to load shows an error, keeps the rows, and can be retried', async () => {
  const shop = server(cars(1, 25))
  shop.broken = true
  const list = usePaging(shop.ask)
  await settled()
  expect(list).toMatchObject({ rows: [], failed: '网络不可用', answered: true })

  shop.broken = false
  await list.retry()
  expect(list).toMatchObject({ failed: '', total: 25 })

  shop.broken = true
  await list.next()
  await list.next()
  expect(list.failed).toBe('网络不可用')
  expect(ids(list.rows)).toEqual(ids(cars(1, 10)))

  shop.broken = false
  await list.retry()
  expect(ids(list.rows)).toEqual(ids(cars(1, 20)))
  expect(shop.asked).toEqual([1, 1, 2, 2])

  shop.broken = true
  await list.reload()
  expect(ids(list.rows)).toEqual(ids(cars(1, 20)))
  expect(notice.value?.title).toBe('网络不可用')
})

test('a list can be retried after an exception', async () => {
  const reported = vi.fn()
  vi.stubGlobal('reportError', reported)
  let broken = true
  const list = usePaging<Car>(async () => {
    if (broken) throw new TypeError('no such field')
    return { data: cars(1, 3) }
  })
  await settled()
  expect(list).toMatchObject({ answered: true, loading: false, failed: '加载失败' })
  expect(reported).toHaveBeenCalledOnce()
  broken = false
  await list.retry()
  expect(ids(list.rows)).toEqual([1, 2, 3])
})

test('late responses to an older filter are ignored', async () => {
  const answers: ((rows: Rows<Car>) => void)[] = []
  const list = usePaging<Car>(() => new Promise((resolve) => answers.push(resolve)))
  await settled()
  const reloaded = list.reload()
  await settled()
  answers[1]?.({ data: cars(5, 6) })
  await reloaded
  answers[0]?.({ data: cars(1, 2) })
  await settled()
  expect(ids(list.rows)).toEqual([5, 6])

  void list.reload()
  await settled()
  void list.reload()
  answers[2]?.({ failed: '网络不可用' })
  await settled()
  expect(list).toMatchObject({ loading: true, failed: '' })
})

test('a list is read to its end even if the server sends shorter pages', async () => {
  const list = usePaging(async ({ page }) => ({ data: cars(page * 5 - 4, Math.min(12, page * 5)), total: 12 }))
  await settled()
  await list.next()
  await list.next()
  expect(list).toMatchObject({ complete: true, rows: cars(1, 12) })
})

test('a server that always sends the whole list is asked once more, not forever', async () => {
  const list = usePaging(async () => ({ data: cars(1, 12) }))
  await settled()
  expect(list.complete).toBe(false)
  await list.next()
  expect(list).toMatchObject({ complete: true, total: 12 })
})

test('two taps send one request', async () => {
  const shop = server(cars(1, 5))
  const list = usePaging(shop.ask, { lazy: true })
  await Promise.all([list.restart(), list.restart()])
  expect(shop.asked).toEqual([1])
  expect(list).toMatchObject({ loading: false, total: 5 })
})

test('rows of an old filter are removed if the new one fails', async () => {
  const shop = server(cars(1, 25))
  const list = usePaging(shop.ask)
  await settled()
  shop.broken = true
  await list.restart()
  expect(list).toMatchObject({ rows: [], failed: '网络不可用' })

  shop.broken = false
  shop.rows = cars(31, 32)
  await list.retry()
  expect(ids(list.rows)).toEqual([31, 32])
})

test('a refresh updates all rows in place', async () => {
  const shop = server(cars(1, 20))
  const list = usePaging(shop.ask)
  await settled()
  await list.next()
  expect(list.complete).toBe(true)

  shop.rows = [car(99), ...cars(1, 20).map(({ id }) => car(id, 8))]
  await list.refresh()
  expect(ids(list.rows)).toEqual([99, ...ids(cars(1, 19))])
  expect(list.rows.at(-1)).toEqual(car(19, 8))
  await list.next()
  expect(ids(list.rows).at(-1)).toBe(20)

  // A failed refresh is reported and can be retried.
  shop.broken = true
  await list.refresh()
  expect(list.rows).toHaveLength(21)
  expect(list.failed).not.toBe('')
  shop.broken = false
  shop.rows = cars(1, 5)
  await list.retry()
  expect(list).toMatchObject({ rows: cars(1, 5), failed: '' })
})

test('rows that move to another page are neither duplicated nor lost', async () => {
  const shop = server(cars(1, 30))
  const list = usePaging(shop.ask)
  await settled()
  shop.rows = [car(99), ...shop.rows]
  await list.next()
  expect(ids(list.rows)).toEqual(ids(cars(1, 19)))

  shop.rows = shop.rows.filter(({ id }) => id !== 99 && id !== 3)
  list.change(list.rows.filter(({ id }) => id !== 3))
  await list.next()
  await list.next()
  await list.next()
  expect(ids(list.rows)).toEqual(ids(cars(1, 30)).filter((id) => id !== 3))
})

test('old rows are marked as stale until a new filter has loaded', async () => {
  const shop = server(cars(1, 25))
  const list = usePaging(shop.ask)
  await settled()
  const restarted = list.restart()
  expect(list).toMatchObject({ stale: true, round: 0 })
  // A refresh in the meantime must not assign the new rows to the old filter.
  const reloaded = list.refresh()
  await Promise.all([restarted, reloaded])
  expect(list).toMatchObject({ stale: false, round: 1 })
})

test('an empty list is marked as stale during a new search, and once a first row was created', async () => {
  const shop = server([])
  const list = usePaging(shop.ask)
  await settled()
  const restarted = list.restart()
  expect(list.stale).toBe(true)
  await restarted
  await list.reload()
  expect(list.stale).toBe(false)
  shop.rows = cars(1, 1)
  runAsEvent(() => void list.refresh())
  expect(list.stale).toBe(true)
  await settled()
  expect(list).toMatchObject({ stale: false, rows: cars(1, 1) })
})

test('a patch changes one row in place, and a deletion reduces the total', async () => {
  const shop = server(cars(1, 25))
  const list = usePaging(shop.ask)
  await settled()
  const [first, second] = list.rows
  list.patch('2', { price: 9 })
  expect(list.rows[1]).toEqual(car(2, 9))
  expect(list.rows[0]).toBe(first)
  list.change(list.rows.filter((row) => row.id !== second?.id))
  expect(list).toMatchObject({ total: 24 })
})

test("a page with invalid rows isn't taken for the last one, and the total is known at the end", async () => {
  const pages = [{ data: cars(1, 8), received: 10 }, { data: cars(11, 13) }]
  const list = usePaging<Car>(async ({ page }) => pages[page - 1] ?? { data: [] })
  await settled()
  expect(list).toMatchObject({ complete: false, total: undefined })
  await list.next()
  expect(list).toMatchObject({ complete: true, total: 11 })
})

test("a row deleted during a reload doesn't come back", async () => {
  const shop = server(cars(1, 3))
  const list = usePaging(shop.ask)
  await settled()
  void list.reload()
  await Promise.resolve()
  shop.rows = cars(2, 3)
  list.change(list.rows.filter(({ id }) => id !== 1))
  await settled()
  expect(ids(list.rows)).toEqual([2, 3])
  expect(shop.asked).toEqual([1, 1, 1])
})
