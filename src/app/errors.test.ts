import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'

const LOG = 'error_log.txt'
const folder = new Map<string, string>()
const uploadFile = vi.fn()
/** Delays file access as a phone does, so that concurrent changes could overtake each other. */
const slowly = () => new Promise((resolve) => setImmediate(resolve))
window.phone = {
  uploadFile,
  readFile: (name: string) => slowly().then(() => folder.get(name) ?? ''),
  writeFile: (name: string, text: string) => slowly().then(() => folder.set(name, text)),
  removeFile: (name: string) => slowly().then(() => folder.delete(name)),
  filePath: async (name: string) => `docs/${name}`,
}
const { storage } = await import('@/runtime/device')
const { uploadWaitingLog } = await import('@/utils/writeTxt')
const { logError } = await import('./errors')

const at = (time: string) => vi.setSystemTime(new Date(`2025-05-${time}`))
const lines = () => folder.get(LOG)?.split('\r\n') ?? []

async function log(...errors: unknown[]) {
  const before = lines().length
  errors.forEach(logError)
  await nextTick()
  await vi.waitFor(() => expect(lines()).toHaveLength(before + errors.length))
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  at('09T23:58:07')
  setActivePinia(createPinia())
  storage.clear()
  folder.clear()
  uploadFile.mockReset().mockResolvedValue({ statusCode: 200, data: '' })
})

test('errors are logged in order, one per line, without secrets', async () => {
  storage.set('Jtoken', 'k3y')
  await log(
    new TypeError('first\n  line'),
    'GET /apishop/a?my_token=abc&page=2',
    '{"old_password":"car 1","phone":"138"} k3y',
  )
  const phone = /^【2025-05-09 23:58:07】(.*) --> \[.*-.*-Android.*\]$/
  expect(lines().map((line) => phone.exec(line)?.[1])).toEqual([
    'TypeError: first line',
    'GET /apishop/a?my_token=***&page=2',
    '{"old_password":***,"phone":"138"} ***',
  ])
})

test('an uploaded log is continued on the same day and deleted the next', async () => {
  await log('one')
  await Promise.all([uploadWaitingLog(), uploadWaitingLog()])
  await uploadWaitingLog()
  expect(uploadFile).toHaveBeenCalledTimes(1)
  await log('two')
  uploadFile.mockResolvedValueOnce({ statusCode: 500, data: '' })
  await uploadWaitingLog()
  expect(lines()).toHaveLength(2)
  at('10T00:01:00')
  await uploadWaitingLog()
  expect([folder.has(LOG), uploadFile.mock.calls.length]).toEqual([false, 3])
  expect(storage.get('recordErrorLog')).toEqual({ isUpload: true, time: new Date('2025-05-10T00:01:00').getTime() })
})

test('a line written during an upload at midnight is kept for the next one', async () => {
  await log('one')
  uploadFile.mockImplementationOnce(async () => {
    await log('two')
    at('10T00:00:05')
    return { statusCode: 200, data: '' }
  })
  await uploadWaitingLog()
  expect(lines()).toHaveLength(2)
  expect(storage.get('recordErrorLog')).toMatchObject({ isUpload: false })
})
