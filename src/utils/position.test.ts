import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { storage } from '@/runtime/device'
import { modals } from '@/runtime/ui/feedback'
import { usePosition } from './position'

const phone = vi.hoisted(() => {
  const phone = {
    allows: 'denied',
    asked: 0,
    async getLocation() {
      phone.asked++
      if (phone.allows !== 'granted') throw { errCode: 22 }
      return { latitude: 30.2, longitude: 120.1, address: { city: '杭州市' } }
    },
    permissionState: async () => phone.allows,
  }
  window.phone = phone
  return phone
})

/** Opens a page that asks for the phone's position. */
async function visit() {
  const here = effectScope().run(usePosition)
  if (!here) throw new Error('no page')
  phone.asked = 0
  const found = await here.find()
  return { here, found, asked: phone.asked, told: modals.splice(0).length }
}

beforeEach(() => {
  storage.clear()
  phone.allows = 'denied'
})

test('a refusal is explained once, and again only after a tap', async () => {
  expect(await visit()).toMatchObject({ found: undefined, asked: 1, told: 1 })
  const { here, ...second } = await visit()
  expect(second).toEqual({ found: undefined, asked: 0, told: 0 })
  expect(here.isRefused).toBe(true)
  await here.ask()
  expect(modals.splice(0)).toHaveLength(1)

  phone.allows = 'granted'
  expect((await visit()).found?.address?.city).toBe('杭州市')
  const { here: known } = await visit()
  expect([known.last, known.isRefused]).toEqual([{ latitude: 30.2, longitude: 120.1 }, false])
})

test('a page that has closed shows no explanation on the next one', async () => {
  const page = effectScope()
  const here = page.run(usePosition)
  const asking = here?.find()
  page.stop()
  await asking
  expect(modals).toHaveLength(0)
})
