import { beforeEach } from 'vitest'
import { modals } from '@/runtime/ui/feedback'

/** A phone that allows access to its contacts and calendar, or refuses it. */
export const phone = {
  platform: 'android',
  answer: 'granted',
  opens: true,
  finds: true,
  systemInfo: () => ({ platform: phone.platform }),
  async requestPermission(name: string) {
    if (phone.answer === 'broken') throw new Error('broken')
    return { [phone.answer]: [name] }
  },
  isPermissionGranted: async () => phone.answer === 'granted',
  openContacts: async () => {
    if (!phone.opens) throw new Error('refused')
  },
  findContacts: async () => {
    if (!phone.finds) throw new Error('failed')
    return [{ displayName: '何佳', phoneNumbers: [{ value: '139 0000 0102' }] }]
  },
}
window.phone = phone

/** Returns how a promise ends within a few milliseconds. Some never end, on purpose. */
export const endOf = (work: Promise<unknown>) =>
  Promise.race([
    work.then(
      () => 'given',
      () => 'refused',
    ),
    new Promise((resolve) => setTimeout(resolve, 5, 'open')),
  ])

beforeEach(() => {
  Object.assign(phone, { platform: 'android', answer: 'granted', opens: true, finds: true })
  modals.splice(0)
})
