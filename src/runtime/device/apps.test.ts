import { beforeEach, expect, test, vi } from 'vitest'
import { apps, makePhoneCall } from './apps'

const phone = vi.hoisted(() => (window.phone = { openAddress: vi.fn(), makePhoneCall: vi.fn() }))
beforeEach(() => vi.clearAllMocks())

test.each(['weixin://', 'https://example.com/a?b', 'geo:30.2,120.1'])('a shell opens %s', async (address) => {
  await apps.open(address)
  expect(phone.openAddress).toHaveBeenCalledWith(address)
})

test.each([
  'javascript:alert(1)',
  ' JavaScript:alert(1)',
  'file:///data/app/token',
  'intent://pay#Intent;end',
  'content://sms',
  'nothing',
])('a shell never opens %s', async (address) => {
  await expect(apps.open(address)).rejects.toEqual({ errMsg: 'openAddress:fail' })
  expect(phone.openAddress).not.toHaveBeenCalled()
})

test.each([
  ['0571-8800 1234', '0571-88001234'],
  ['+86 138 0000 0026', '+8613800000026'],
  ['**21*13900000000#', undefined],
  ['138****0026', undefined],
  ['', undefined],
])('%s is dialled as %s', async (number, dialled) => {
  await makePhoneCall(number)
  expect(phone.makePhoneCall.mock.calls).toEqual(dialled ? [[dialled]] : [])
})
