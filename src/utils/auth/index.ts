import { contacts, explainRefusal, permission, type Contact } from '@/runtime/device'
import { isIOS, showTips } from '../system'
import { GRANTED, refusedAfter, neverSettles } from './refusal'

const explainContacts = () => void explainRefusal('contacts')

/** Returns the phone's contacts, once the user has allowed the app to read them. */
export async function checkContect(): Promise<Contact[]> {
  if (isIOS()) {
    await contacts.open().catch(refusedAfter(explainContacts))
  } else {
    const answer = await permission.request('android.permission.READ_CONTACTS').catch(refusedAfter(explainContacts))
    if (answer !== GRANTED) {
      explainContacts()
      return neverSettles()
    }
    await contacts.open().catch(neverSettles)
  }
  return contacts.findAll().catch(() => {
    showTips('联系人获取失败')
    return neverSettles()
  })
}
