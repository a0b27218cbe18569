import { contacts, permission, type Contact } from '@/runtime/device'
import { showModal } from '@/runtime/ui'
import { isIOS, showTips } from '../system'

const GRANTED = 1

/** A user who has refused is told why it is needed; the page that asked stays as it is. */
const unanswered = () => new Promise<never>(() => {})

async function offerSettings(title: string, content: string) {
  const answer = await showModal({ title, content, confirmText: '前往系统设置' })
  if (answer === 'confirm') permission.openSettings()
}

const explainContacts = () =>
  void offerSettings('无法访问通讯录信息', '当前通讯录访问权限，建议前往系统设置，允许应用访问通讯录功能')

const explainCalendar = () =>
  void offerSettings('无法访问日历', '当前日历访问权限，建议前往系统设置，允许应用访问日历功能')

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
