import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { downloadFile, saveVideoToAlbum } from '@/runtime/device'
import MvrProgressCircle from './mvr-progress-circle.vue'

vi.mock('@/runtime/device', () => ({ downloadFile: vi.fn(), saveVideoToAlbum: vi.fn() }))

test('success is emitted only once the video is in the album', async () => {
  let saved = () => {}
  vi.mocked(downloadFile).mockResolvedValue({ statusCode: 200, tempFilePath: 'video' })
  vi.mocked(saveVideoToAlbum).mockReturnValue(new Promise((resolve) => (saved = resolve)))
  const circle = mount(MvrProgressCircle, { props: { url: 'https://files/video.mp4' } })
  expect(downloadFile).not.toHaveBeenCalled()

  await circle.setProps({ modal: true })
  await flushPromises()
  expect(saveVideoToAlbum).toHaveBeenCalledWith('video')
  expect(circle.emitted()).toEqual({})
  saved()
  await flushPromises()
  expect(circle.emitted()).toHaveProperty('success')
})

test.each([
  ['the album refuses it', async () => ({ statusCode: 200, tempFilePath: 'video' })],
  ['the address is gone', async () => ({ statusCode: 404, tempFilePath: '' })],
  ['the network is gone', () => Promise.reject({ errMsg: 'downloadFile:fail' })],
])('fail is emitted if %s', async (_why, download) => {
  vi.mocked(downloadFile).mockImplementation(download)
  vi.mocked(saveVideoToAlbum).mockRejectedValue({ errMsg: 'fail' })
  const circle = mount(MvrProgressCircle, { props: { modal: true } })
  await flushPromises()
  expect(Object.keys(circle.emitted())).toEqual(['fail'])
})
