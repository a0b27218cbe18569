import { beforeEach } from 'vitest'
import { modals } from '@/runtime/ui/feedback'

/** A phone that lets the app read its contacts and write to its calendar, or doesn't. */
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

/** How the question ends within a moment: some are left open on purpose. */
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
