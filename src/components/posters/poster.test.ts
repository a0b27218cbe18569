import { beforeEach, expect, test, vi } from 'vitest'
import { simulations } from '@/runtime/device/simulation'
import { goBack, pressBack, pushPage } from '@/runtime/pages'
import { openForm } from '@/runtime/pages/page.fixture'
import { notice } from '@/runtime/ui/feedback'
import { cutAfter, drawPicture, type Drawn, type Shape } from './drawn-picture'
import { usePoster } from './poster'

const saved = vi.hoisted(() => vi.fn(async (_path: string) => {}))
vi.mock('@/runtime/device', async (original) => ({ ...(await original<object>()), saveImageToAlbum: saved }))
vi.mock('./drawn-picture', async (original) => ({ ...(await original<object>()), drawPicture: vi.fn() }))

/** Pending drawings by their text. */
const drawings = new Map<string, (drawn: Drawn) => void>()
const finish = (name: string, drawn: Drawn = { data: `blob:${name}` }) => drawings.get(name)?.(drawn)
const nameOf = ([thing]: Shape[]) => (thing && 'text' in thing ? thing.text : '')
vi.mocked(drawPicture).mockImplementation(
  (_width, _height, things) => new Promise((resolve) => drawings.set(nameOf(things), resolve)),
)
beforeEach(() => {
  saved.mockClear()
  vi.mocked(drawPicture).mockClear()
})

async function open() {
  const shown = { name: 'one' }
  const { page, result } = await openForm(() =>
    usePoster(750, 1334, async () => [{ text: shown.name, x: 0, y: 0, size: 24, colour: '#333' }]),
  )
  return { page, shown, poster: result }
}
const drawn = () => vi.mocked(drawPicture).mock.calls.map(([, , things]) => nameOf(things))
const begun = (name: string) => vi.waitFor(() => expect(drawn()).toContain(name))

test('two taps while the poster is drawn save it once', async () => {
  const { poster } = await open()
  void poster.file()
  const first = poster.save()
  expect(notice.value?.title).toBe('海报生成中')
  expect(await poster.save()).toBe(false)
  expect(notice.value?.title).toBe('海报生成中,请稍等')
  finish('one')
  expect(await first).toBe(true)
  expect(notice.value?.title).toBe('保存成功')
  expect(await poster.save()).toBe(true)
  expect(saved.mock.calls).toEqual([['blob:one'], ['blob:one']])
  expect(drawn()).toEqual(['one'])
})

test('a late drawing is never used for the next poster', async () => {
  const { shown, poster } = await open()
  void poster.file()
  await begun('one')
  shown.name = 'two'
  const saving = poster.save()
  await begun('two')
  finish('two')
  await saving
  finish('one')
  const sharing = poster.share('WXSceneTimeline')
  await vi.waitFor(() => expect(simulations[0]).toMatchObject({ title: '分享到朋友圈', picture: 'blob:two' }))
  simulations[0]?.answer('cancel')
  expect(await sharing).toBe(false)
  expect(notice.value?.kind).not.toBe('loading')
  expect(saved.mock.calls).toEqual([['blob:two']])
})

test('a failure shows a message, and the next tap tries again', async () => {
  const { poster } = await open()
  const failing = poster.save()
  await begun('one')
  finish('one', { failed: '' })
  expect(await failing).toBe(false)
  expect(notice.value?.title).toBe('保存失败，请稍后重试')

  saved.mockRejectedValueOnce({ errMsg: 'fail' })
  const refused = poster.save()
  await vi.waitFor(() => expect(drawn()).toHaveLength(2))
  finish('one')
  expect(await refused).toBe(false)
  expect(notice.value?.title).toBe('保存失败，请稍后重试')
  await vi.waitFor(() => expect(drawn()).toHaveLength(3))
})

test('returning from WeChat ends a share that has never reported a result', async () => {
  const { page, poster } = await open()
  const sharing = poster.share()
  await begun('one')
  finish('one')
  await vi.waitFor(() => expect(simulations).toHaveLength(1))
  page.notifyVisible(false)
  page.notifyVisible(true)
  expect(await sharing).toBe(false)
  expect(notice.value).toBeUndefined()
  expect(await poster.save()).toBe(true)
  simulations[0]?.answer('cancel')
})

test('the back button cancels waiting for a drawing and keeps the page open', async () => {
  const { page, poster } = await open()
  const sharing = poster.share()
  await begun('one')
  pressBack()
  expect(await sharing).toBe(false)
  finish('one')
  expect([simulations.length, notice.value, page.visible.value]).toEqual([0, undefined, true])
  expect(await poster.save()).toBe(true)
})

test.each([
  ['is closed', () => goBack()],
  ['is covered', () => pushPage('/pages/detail')],
])('nothing is shared once the page %s', async (_, leave) => {
  const { poster } = await open()
  const sharing = poster.share()
  await begun('one')
  await leave()
  finish('one')
  expect(await sharing).toBe(false)
  expect([simulations.length, notice.value]).toEqual([0, undefined])
})

test.each([
  [['禾岸汽车'], ['禾岸汽车']],
  [
    ['一二三四', '五六七八'],
    ['一二三四', '五六七八'],
  ],
  [
    ['一二三四', '五六七八', '九'],
    ['一二三四', '五六...'],
  ],
])('%j is limited to two lines', (lines, cut) => expect(cutAfter(2, lines)).toEqual(cut))
