import { ability } from './shell'
import { simulate } from './simulation'

export interface Contact {
  displayName: string
  phoneNumbers: { value: string }[]
}

interface ContactPicker {
  select: (fields: string[], options: { multiple: boolean }) => Promise<{ name?: string[]; tel?: string[] }[]>
}

declare global {
  interface Navigator {
    readonly contacts?: ContactPicker
  }
}

const samples: Contact[] = [
  { displayName: '陈海宁', phoneNumbers: [{ value: '138 0000 0101' }] },
  { displayName: '何佳', phoneNumbers: [{ value: '+86 139 0000 0102' }, { value: '021-5550 0102' }] },
  { displayName: '李文博', phoneNumbers: [{ value: '13700000103' }] },
  { displayName: '王小敏', phoneNumbers: [{ value: '136-0000-0104' }] },
  { displayName: '周师傅', phoneNumbers: [{ value: '15900000105' }] },
]

let allowed = false

/**
 * Browsers with a contact picker ask for permission themselves. In others, a dialog with the sample contacts asks
 * until the user allows it.
 */
export async function askForContacts(): Promise<1 | 0 | -1> {
  if (navigator.contacts || allowed) return 1
  const outcome = await simulate({
    title: '读取通讯录',
    details: Object.fromEntries(samples.map((one) => [one.displayName, one.phoneNumbers[0]?.value])),
    outcomes: { failure: '不允许', success: '允许' },
  })
  allowed = outcome === 'success'
  return allowed ? 1 : outcome === 'failure' ? -1 : 0
}

export const contacts = {
  /** Rejects when the user doesn't let the app read the phone's contacts. */
  open: ability('openContacts', async (): Promise<void> => {
    if ((await askForContacts()) !== 1) throw { errMsg: 'openContacts:fail' }
  }),
  findAll: ability('findContacts', async (): Promise<Contact[]> => {
    if (!navigator.contacts) return samples
    const chosen = await navigator.contacts.select(['name', 'tel'], { multiple: true })
    return chosen.map(({ name, tel = [] }) => ({
      displayName: name?.[0] ?? '',
      phoneNumbers: tel.map((value) => ({ value })),
    }))
  }),
}
