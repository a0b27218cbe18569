import { contacts, explainRefusal, permission, type Contact } from '@/runtime/device'
import { isIOS, showTips } from '../system'

const GRANTED = 1

/** A user who has refused is told why it is needed; the page that asked stays as it is. */
const unanswered = () => new Promise<never>(() => {})

const explainContacts = () => void explainRefusal('contacts')
const explainCalendar = () => void explainRefusal('calendar')

/** Rejects after the explanation, for pages that want to know of a refusal. */
function refuse(explain: () => void) {
  return () => {
    explain()
    return Promise.reject()
  }
}

/** The phone's contacts, once the user has let the app read them. */
export async function checkContect(): Promise<Contact[]> {
  if (isIOS()) {
    await contacts.open().catch(refuse(explainContacts))
  } else {
    const answer = await permission.request('android.permission.READ_CONTACTS').catch(refuse(explainContacts))
    if (answer !== GRANTED) {
      explainContacts()
      return unanswered()
    }
    await contacts.open().catch(unanswered)
  }
  return contacts.findAll().catch(() => {
    showTips('联系人获取失败')
    return unanswered()
  })
}

/** Ends once the app may write to the calendar. */
export async function checkCalendar(): Promise<void> {
  const isGranted = isIOS()
    ? await permission.isGranted('calendar')
    : (await permission.request('android.permission.WRITE_CALENDAR').catch(refuse(explainCalendar))) === GRANTED
  if (isGranted) return
  explainCalendar()
  return unanswered()
}
