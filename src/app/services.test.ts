import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { attachServices, withServices } from './services'

test('the first screen opens without `$utils`, which is loaded with the next page', async () => {
  const app = createApp({})
  attachServices(app)
  const view = { default: {} }
  const views = withServices(app, {
    '/pages/main/home/home': async () => view,
    '/pages/shop/detail/detail': async () => view,
  })
  const { globalProperties } = app.config
  expect(await views['/pages/main/home/home']?.()).toBe(view)
  expect(globalProperties.$utils).toBeUndefined()
  expect(await views['/pages/shop/detail/detail']?.()).toBe(view)
  expect(globalProperties.$utils).toMatchObject({
    jumpToPage: expect.any(Function),
    getCache: expect.any(Function),
    request: expect.any(Function),
  })
  expect(globalProperties.$validator.isMobile).toBeTypeOf('function')
})
