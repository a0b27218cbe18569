import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { uploadImage, type Uploaded } from '@/forms/upload'
import Upload from './upload.vue'

const phone = vi.hoisted(() => ({ picked: [] as string[] }))
vi.mock('@/forms/upload', () => ({
  codedQuery: () => ({}),
  senderQuery: () => ({}),
  pickImages: async ({ count }: { count: number }) => phone.picked.slice(0, count),
  uploadImage: vi.fn(),
}))

test('the change event contains the uploaded pictures in display order, without failed ones', async () => {
  const ends: ((answer: Uploaded) => void)[] = []
  vi.mocked(uploadImage).mockImplementation(() => new Promise((end) => ends.push(end)))
  const given = { url: '/old', error: false, progress: 100 }
  const uploader = mount(Upload, { props: { maxCount: 4, fileList: [given] } })
  const heard = () => uploader.emitted('change')?.at(-1)?.[0]

  phone.picked = ['a', 'b', 'c', 'too many']
  await uploader.get('.add-photo').trigger('click')
  await flushPromises()
  expect(uploader.find('.add-photo').exists()).toBe(false)
  ends[2]?.({ url: '/c' })
  ends[1]?.({ failed: '太大' })
  ends[0]?.({ url: '/a' })
  await flushPromises()
  expect(heard()).toEqual([given, { url: '/a' }, { url: '/c' }])

  // The parent stores the URLs and passes them back with its next render.
  await uploader.setProps({ fileList: [given, { url: '/a' }, { url: '/c' }] })
  expect(uploader.findAll('.cell')).toHaveLength(4)
  await uploader.findAll('.remove')[0]?.trigger('click')
  expect(heard()).toEqual([{ url: '/a' }, { url: '/c' }])

  await uploader.setProps({ fileList: [] })
  expect(uploader.findAll('.cell')).toHaveLength(1)
  await uploader.get('.picture').trigger('click')
  ends[3]?.({ url: '/b' })
  await flushPromises()
  expect(heard()).toEqual([{ url: '/b' }])
})
