import { fail, ok, type Area } from '../../calls'
import type { Account } from '../../records'
import { defineState } from '../../state'

const reminders = ['voice_reminder', 'sms_reminder', 'official_account_reminder']

const settingsOf = defineState(() => new Map<number, Map<string, number>>())

/** Notification settings of an account. */
export const calls: Area = (app, world) => {
  const all = settingsOf(world)
  const settingsFor = ({ id }: Account) => {
    const settings =
      all.get(id) ??
      new Map([
        ['voice_reminder', 1],
        ['sms_reminder', 1],
      ])
    all.set(id, settings)
    return settings
  }

  app.get('subAccount/setting', ({ account }) => {
    const off = reminders.map((key) => [key, 0])
    return ok(Object.fromEntries([...off, ...settingsFor(account)]))
  })

  app.post('subAccount/editSetting', ({ account, body }) => {
    const key = body.text('key')
    const push = body.text('settingType') === 'push'
    if (!push && !reminders.includes(key)) return fail('没有这个设置')
    settingsFor(account).set(key, body.number('value') === 1 ? 1 : 0)
    return ok(null, '设置成功')
  })
}
