import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { modals, sheets } from '@/runtime/ui'

const phone = vi.hoisted(() => {
  const abilities = {
    systemInfo: vi.fn(),
    requestPermission: vi.fn(),
    chooseImage: vi.fn(),
    openAppSettings: vi.fn(),
  }
  window.phone = abilities
  return abilities
})
const { upload } = await import('./upload')

const picked = { tempFilePaths: ['blob:one'], tempFiles: [] }
const noCamera = { errMsg: 'chooseImage:fail No filming permission' }
const settings = '前往系统设置'

/** Taps a row of the source sheet. Returns how the pick ended; undefined if it is still pending. */
async function pick(row: number) {
  const ended = vi.fn()
  upload.chooseImage(2).then(ended, (failure) => ended('rejected', failure))
  sheets[0]?.answer(row)
  await new Promise((resolve) => setTimeout(resolve))
  return ended.mock.calls[0]
}

beforeEach(() => {
  phone.chooseImage.mockResolvedValue(picked)
})
afterEach(() => {
  modals.length = 0
  vi.resetAllMocks()
})

test.each([
  { row: 0, lists: { granted: ['a'] }, ends: [picked] },
  { row: 0, lists: { refused: ['a'] } },
  { row: 0, lists: {} },
  { row: 0, lists: { granted: ['a'], refused: ['b'], refusedForGood: ['c'] }, dialog: '无法访问相机' },
  { row: 1, lists: { granted: ['a'], refusedForGood: ['c'] }, dialog: '无法访问相册中照片' },
  { row: 1, lists: { granted: ['a'], refused: ['b'] } },
])('Android: row $row with the answer $lists', async ({ row, lists, ends, dialog }) => {
  phone.systemInfo.mockReturnValue({ platform: 'android' })
  phone.requestPermission.mockResolvedValue(lists)
  expect(await pick(row)).toEqual(ends)
  expect(modals[0]?.options.title).toBe(dialog)
  expect(phone.chooseImage).toHaveBeenCalledTimes(ends ? 1 : 0)
})

test('a failed permission request ends the pick silently and returns the reason', async () => {
  phone.systemInfo.mockReturnValue({ platform: 'android' })
  phone.requestPermission.mockRejectedValue({ code: 12, message: 'busy' })
  expect(await pick(0)).toBeUndefined()
  expect(await upload.requestAndroidPermission('android.permission.CAMERA')).toEqual({ code: 12, message: 'busy' })
})

test('iOS: a refused camera leads to the settings, a refused album does not', async () => {
  phone.systemInfo.mockReturnValue({ platform: 'ios' })
  phone.chooseImage.mockRejectedValue(noCamera)
  expect(await pick(1)).toEqual(['rejected', noCamera])
  expect(modals).toHaveLength(0)
  expect(await pick(0)).toEqual(['rejected', noCamera])
  expect(modals[0]?.options).toMatchObject({ title: '无法访问相机', confirmText: settings })
  modals[0]?.answer('confirm')
  await vi.waitFor(() => expect(phone.openAppSettings).toHaveBeenCalledOnce())
  expect(phone.requestPermission).not.toHaveBeenCalled()
})

test('a cancelled sheet opens neither camera nor album', async () => {
  expect(await pick(-1)).toBeUndefined()
  expect(phone.chooseImage).not.toHaveBeenCalled()
})
