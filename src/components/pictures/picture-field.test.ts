import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { uploadDocument, uploadImage, type Uploaded } from '@/forms/upload'
import PictureField from './picture-field.vue'

const phone = vi.hoisted(() => ({ picked: [] as string[], ends: new Map<string, (answer: Uploaded) => void>() }))
vi.mock('@/forms/upload', () => {
  const travel = (path: string) => new Promise<Uploaded>((end) => phone.ends.set(path, end))
  return {
    senderQuery: () => ({}),
    pickImages: async ({ count }: { count: number }) => phone.picked.slice(0, count),
    uploadImage: vi.fn(({ path }: { path: string }) => travel(path)),
    uploadDocument: vi.fn(travel),
  }
})
vi.mock('@/runtime/device', async (real) => ({
  ...(await real<typeof import('@/runtime/device')>()),
  chooseVideo: async () => ({ tempFilePath: 'film', size: phone.picked.length * 1_000_000 }),
}))

/** Mounts the field in a form, with helpers to use it. */
function open(given: string[] = [], video?: string, max = 9) {
  const form = reactive({ pictures: given, video })
  const field = mount(PictureField, {
    props: {
      max,
      modelValue: form.pictures,
      'onUpdate:modelValue': (urls: string[]) => (form.pictures = urls),
      video: form.video,
      'onUpdate:video': (url?: string) => (form.video = url),
    },
  })
  const render = () => field.setProps({ modelValue: form.pictures, video: form.video })
  return {
    form,
    field,
    shown: () => field.findAll('.cell img').map((picture) => picture.attributes('src')),
    async pick(...paths: string[]) {
      phone.picked = paths
      await field.vm.pick()
    },
    async finish(path: string, answer: Uploaded = { url: `/${path}` }) {
      phone.ends.get(path)?.(answer)
      await flushPromises()
      await render()
    },
    async change(pictures: string[]) {
      form.pictures = pictures
      await render()
    },
  }
}

beforeEach(() => void vi.mocked(uploadImage).mockClear())

test('the form contains the uploaded pictures in display order, whichever finishes first', async () => {
  const { form, field, shown, pick, finish } = open(['/old'])
  await pick('a', 'b', 'c')
  await finish('c')
  await finish('a')
  expect(form.pictures).toEqual(['/old', '/a', '/c'])
  expect(shown()).toEqual(['/old', 'a', 'b', 'c'])

  // Removed while another one is uploading, whose response must still find its own picture.
  await field.findAll('.remove')[0]?.trigger('click')
  await flushPromises()
  await finish('b', { failed: '图片太大' })
  expect(form.pictures).toEqual(['/a', '/c'])
  await field.get('.failed .picture').trigger('click')
  await finish('b')
  expect(form.pictures).toEqual(['/a', '/b', '/c'])
  expect(uploadImage).toHaveBeenCalledTimes(4)
})

test('pictures added by the form join those being uploaded, up to nine in all', async () => {
  const { form, field, shown, pick, finish, change } = open()
  await pick('a')
  await change(['/draft', '/poster'])
  expect(shown()).toEqual(['a', '/draft', '/poster'])
  await finish('a')
  expect(form.pictures).toEqual(['/a', '/draft', '/poster'])
  await pick(...'bcdefghijk')
  expect(shown()).toHaveLength(9)
  expect(field.find('.add-photo').exists()).toBe(false)
  await change([])
  expect(shown()).toEqual([...'bcdefg'])
})

test('removing one of two equal pictures keeps the other', async () => {
  const { form, field, change } = open(['/old'])
  await change(['/old', '/old'])
  await field.findAll('.remove')[0]?.trigger('click')
  await flushPromises()
  expect(form.pictures).toEqual(['/old'])
})

test('a field for one picture keeps the last choice, even if an earlier upload ends later', async () => {
  const { form, shown, pick, finish, change } = open([], undefined, 1)
  await pick('own')
  await change(['/ready'])
  await finish('own')
  expect([form.pictures, shown()]).toEqual([['/ready'], ['/ready']])
})

test('a video replaces the pictures', async () => {
  const { form, field, finish } = open([], '')
  const add = () => field.findAll('.add-photo')
  phone.picked = Array.from({ length: 21 }, String)
  await add()[1]?.trigger('click')
  await flushPromises()
  expect(uploadDocument).not.toHaveBeenCalled()

  phone.picked.pop()
  await add()[1]?.trigger('click')
  await flushPromises()
  expect([field.text(), add().length]).toEqual([expect.stringContaining('视频上传中'), 0])
  await finish('film')
  expect(form.video).toBe('/film')
  await field.get('.remove').trigger('click')
  await nextTick()
  expect([form.video, add().length]).toEqual(['', 2])
})
