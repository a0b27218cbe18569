import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { goBack, pushPage, relaunch, setRoutes } from '@/runtime/pages'
import {
  currentDialog,
  coverPage,
  withLoading,
  hideLoading,
  dismissToast,
  modals,
  notice,
  showChoice,
  showLoading,
  showToast,
} from './feedback'

const paths = ['/pages/list', '/pages/order', '/pages/notice']
beforeEach(async () => {
  vi.useFakeTimers()
  setRoutes({
    routes: paths.map((path) => ({ path, meta: {}, window: {} })),
    views: {},
    entry: '/pages/list',
    missing: () => Promise.reject(),
  })
  await relaunch('/pages/list')
  await pushPage('/pages/order')
})
afterEach(() => void vi.useRealTimers())

const question = () => currentDialog(modals)?.options.content

test('a dialog appears only on the page that opened it, and closes with it unanswered', async () => {
  const answered = vi.fn()
  void showChoice({ content: '退单？' }).then(answered)
  void showChoice({ content: '发现新版本', isAppWide: true })
  await pushPage('/pages/notice')
  expect(question()).toBe('发现新版本')
  goBack()
  expect(question()).toBe('退单？')
  goBack()
  expect(question()).toBe('发现新版本')
  await relaunch('/pages/list')
  expect([question(), answered.mock.calls.length]).toEqual(['发现新版本', 0])
  modals[0]?.answer('cancel')
})

test('a page stays covered until its own call has ended, whatever others hide or show', async () => {
  let end = () => {}
  const saving = withLoading(new Promise<void>((resolve) => (end = resolve)), '正在保存')
  showLoading()
  hideLoading()
  expect(notice.value).toMatchObject({ kind: 'loading', title: '正在保存' })
  showToast({ title: '已复制' })
  expect(notice.value).toMatchObject({ kind: 'toast', title: '已复制', mask: true })
  vi.advanceTimersByTime(3000)
  expect(notice.value).toMatchObject({ title: '正在保存' })
  await pushPage('/pages/notice')
  expect(notice.value).toBeUndefined()
  goBack()
  expect(notice.value).toMatchObject({ title: '正在保存' })
  void showChoice({ content: '仍要保存？' })
  expect(notice.value).toBeUndefined()
  modals[0]?.answer('confirm')
  expect(notice.value).toMatchObject({ title: '正在保存' })
  end()
  await saving
  expect(notice.value).toBeUndefined()
})

test('toasts about the network wait for other toasts', () => {
  const showNetworkError = (title: string) => showToast({ title, isLowPriority: true })
  const shownText = () => notice.value?.title
  showToast({ title: '发布成功' })
  showNetworkError('请求超时')
  showNetworkError('网络连接失败')
  expect(shownText()).toBe('发布成功')
  vi.advanceTimersByTime(3000)
  expect(shownText()).toBe('网络连接失败')
  showNetworkError('请求超时')
  expect(shownText()).toBe('请求超时')
  showToast({ title: '已复制' })
  showNetworkError('加载失败')
  // This page shows the error itself, the next one doesn't.
  dismissToast('加载失败')
  vi.advanceTimersByTime(3000)
  expect(shownText()).toBeUndefined()
  dismissToast('加载失败')
  showNetworkError('加载失败')
  expect(shownText()).toBeUndefined()
  goBack()
  showNetworkError('加载失败')
  expect(shownText()).toBe('加载失败')
})

test('leaving a page removes its loading overlay, and an empty toast shows nothing', () => {
  const uncover = coverPage()
  goBack()
  expect(notice.value).toBeUndefined()
  showToast({ title: '' })
  uncover()
  expect(notice.value).toBeUndefined()
})
