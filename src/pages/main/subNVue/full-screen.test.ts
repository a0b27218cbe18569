import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useHome, useMessage } from '@/store'
import FullScreen from './full-screen.vue'

test('only the first advert is shown, and only taps on it or the cross close it', async () => {
  setActivePinia(createPinia())
  const advert = (name: string) => ({ name, img_path: `/${name}.png`, link: '#', link_type: 2 })
  useMessage().fullScreenAD = ['one', 'two', 'three'].map(advert)
  const opened = vi.spyOn(useHome(), 'handleItemAD')
  const overlay = mount(FullScreen, { props: { shown: true } })
  expect(overlay.findAll('img').map((picture) => picture.attributes('src'))).toEqual([
    '/one.png?x-oss-process=image/resize,m_fill,h_333,w_304',
  ])

  await overlay.trigger('click')
  expect(overlay.emitted('close')).toBeUndefined()
  await overlay.get('[aria-label="one"]').trigger('click')
  expect([opened.mock.calls.length, overlay.emitted('close')?.length]).toEqual([1, 1])
  await overlay.get('[aria-label="关闭"]').trigger('click')
  expect([opened.mock.calls.length, overlay.emitted('close')?.length]).toEqual([1, 2])
})
