import { remindersOn } from '@/calls/subAccount'
import { isNoticeGroup } from '@/model/settings'
import { storage } from '@/runtime/device'
import { sameSession } from '@/utils/session'

/** Stores the new user's notification settings on the phone. Returns whether they could be loaded. */
export async function loadNotices(): Promise<boolean> {
  const same = sameSession()
  const answer = await remindersOn({ quiet: true })
  if ('failed' in answer || !same()) return false
  const settings: Record<string, unknown> = answer.data
  storage.set('voice_reminder', settings.voice_reminder)
  const groups = storage.list('settingNotList').filter(isNoticeGroup)
  const isOn = (key: string, otherwise: boolean) => (key in settings ? Number(settings[key]) === 1 : otherwise)
  storage.set(
    'settingNotList',
    groups.map(({ name, childSet }) => ({
      name,
      childSet: childSet.map((notice) => ({ ...notice, checked: isOn(notice.key, notice.checked) })),
    })),
  )
  return true
}
