import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { computed, defineComponent, h, ref } from 'vue'
import type { Upload } from '@/runtime/device'
import MvrUpload from './mvr-upload.vue'

const phone = vi.hoisted(() => ({
  picked: [] as string[],
  /** Uploads by local path. `answer` completes them. */
  sent: new Map<string, { call: Upload; answer: (body: string, statusCode?: number) => Promise<void> }>(),
}))

vi.mock('@/runtime/device', async (real) => ({
  ...(await real<typeof import('@/runtime/device')>()),
  chooseImage: async () => ({ tempFilePaths: phone.picked }),
  uploadFile: (call: Upload) =>
    new Promise((resolve) => {
      const answer = async (data: string, statusCode = 200) => {
        resolve({ statusCode, data })
        await flushPromises()
      }
      phone.sent.set(call.filePath, { call, answer })
    }),
}))

/** Completes pending uploads: their number is limited, so they would block the next test. */
afterEach(async () => {
  while (phone.sent.size > 0) {
    const left = [...phone.sent.values()]
    phone.sent.clear()
    for (const { answer } of left) await answer('')
  }
})

const stored = (name: string) => JSON.stringify({ code: 0, data: { url: `/uploads/${name}` }, message: '' })
const onServer = (name: string) => ({ url: `/uploads/${name}`, isUploaded: true })

function open(props: InstanceType<typeof MvrUpload>['$props'] = {}) {
  const uploader = mount(MvrUpload, { props })
  const pictures = () => uploader.findAll('.picture img').map((picture) => picture.attributes('src'))
  async function pick(...paths: string[]) {
    phone.picked = paths
    await uploader.vm.chooseImageClickFn('album')
    await flushPromises()
  }
  async function finish(...names: string[]) {
    for (const name of names) await phone.sent.get(name)?.answer(stored(name))
  }
  return { uploader, pictures, pick, finish, told: (event: string) => uploader.emitted(event)?.map(([what]) => what) }
}

test('new pictures come first, and surplus ones are dropped from the end', async () => {
  const { pictures, pick, finish } = open()
  await pick('a', 'b', 'c')
  await finish('a', 'b', 'c')
  await pick('d', 'e', 'f')
  expect(pictures()).toEqual(['d', 'e', 'f', '/uploads/a'])
})

test('the first pick while editing keeps all old pictures, and later ones apply the limit', async () => {
  const { uploader, pictures, pick } = open()
  await uploader.setProps({ editImgs: [onServer('x'), onServer('y')] })
  await pick('a', 'b', 'c')
  expect(pictures()).toEqual(['a', 'b', 'c', '/uploads/x', '/uploads/y'])
  await pick('d')
  expect(pictures()).toEqual(['d', 'a', 'b', 'c'])
})

test('a parent can pass the emitted URLs back without duplicates', async () => {
  const Host = defineComponent(() => {
    const urls = ref<string[]>([])
    const given = computed(() => urls.value.map((url) => ({ url, isUploaded: true })))
    return () => h(MvrUpload, { editImgs: given.value, onGetUploadImgsUrls: (told: string[]) => (urls.value = told) })
  })
  const host = mount(Host)
  phone.picked = ['a']
  await host.getComponent(MvrUpload).vm.chooseImageClickFn('album')
  await flushPromises()
  await phone.sent.get('a')?.answer(stored('a'))
  expect(host.findAll('.picture')).toHaveLength(1)
})

test('responses in any order are matched to their pictures, even after another pick and a deletion', async () => {
  const { uploader, pictures, pick, finish, told } = open({ editImgs: [onServer('x')] })
  await pick('a', 'b')
  await pick('c')
  await uploader.findAll('.remove').at(-1)?.trigger('click')
  await finish('b', 'a')
  expect(pictures()).toEqual(['c', '/uploads/a', '/uploads/b'])
  expect(told('getUploadImgsUrls')).toEqual([['/uploads/x']])

  await finish('c')
  expect(told('getUploadImgsUrls')?.at(-1)).toEqual(['/uploads/c', '/uploads/a', '/uploads/b'])
})

test.each([
  ['refused', JSON.stringify({ code: 1, data: null, message: '图片太大' }), 200],
  ['answered by something else', '<html>', 200],
  ['lost', stored('a'), 502],
])('a picture that was %s can be deleted, so that the form can still be sent', async (_how, body, status) => {
  const { uploader, pick, told } = open()
  await pick('a')
  expect(uploader.find('.remove').exists()).toBe(false)
  await phone.sent.get('a')?.answer(body, status)
  expect(told('getUploadImgsUrls')).toBeUndefined()

  await uploader.get('.remove').trigger('click')
  expect(told('getUploadImgsUrls')).toEqual([[]])
  expect(told('getUploadImgsLen')?.at(-1)).toBe(0)
})

test('each upload has the given field name and identifies the sender', async () => {
  localStorage.setItem('app:Jtoken', '"t&1"')
  const { uploader, pick } = open({ keyV: 'peerReport', width: 200 })
  await pick('a')
  const call = phone.sent.get('a')?.call
  expect(call).toMatchObject({ name: 'peerReport', formData: { fileName: 'peerReport' } })
  expect(call?.url).toMatch(/\/apishop\/home\/upload_image\?my_token=t%261&isShopSub=1$/)

  call?.onProgress?.(33)
  await flushPromises()
  expect(uploader.get('.track i').attributes('style')).toContain('33%')
})
