import { RUNNING } from '../../../src/model/activity'
import type { Area } from '../../calls'
import { Fields } from '../../fields'
import { notify } from '../../notify'
import type { AppUser } from '../../records'
import { HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { addCustomer, takeFromPool } from '../customer/changes'
import { STORE_ACTIVITY } from '../customer/choices'
import { findByPhone } from '../customer/lists'
import { updateCustomer } from '../customer/records'
import { registerTransferable } from '../subAccount/transfers'
import { appUsersOf } from '../user'
import { activitiesOf, statusOf, type Activity } from './activities'

/** A customer's registration for an activity, usually for one of its models. */
export interface SignUp {
  id: number
  activity_id: number
  /** Account in the customers' app. */
  user_id: number
  /** 0 if no model was chosen. */
  carxing_id: number
  /** Price of the model in the activity, in yuan. */
  marketing_price: number
  /** The salesperson in charge. */
  sub_account_id: number
  create_time: number
}

function signUpFor(activity: Activity, user_id: number, index: number): Omit<SignUp, 'id' | 'create_time'> {
  const model = index % 5 === 4 ? undefined : activity.carModel[index % Math.max(1, activity.carModel.length)]
  return {
    activity_id: activity.id,
    user_id,
    carxing_id: model?.carxing_id ?? 0,
    marketing_price: model?.marketing_price ?? 0,
    sub_account_id: activity.sub_account_id,
  }
}

/** Newest first. */
export const signUpsOf = defineState((world): SignUp[] => {
  const users = appUsersOf(world)
  return activitiesOf(world)
    .filter(({ start_time }) => start_time < world.now())
    .flatMap((activity, at) =>
      // More than one page for some activities, none for others.
      Array.from({ length: [23, 8, 10, 3, 0][at % 5] ?? 0 }, (_, index) => ({
        ...signUpFor(activity, nth(users, at * 29 + index).id, index),
        id: 50000 + at * 100 - index,
        create_time: Math.max(activity.start_time, Math.min(world.now(), activity.end_time) - (index + 1) * HOUR),
      })),
    )
})

/**
 * A customer who signs up may buy a car: creates a lead, or updates the existing record. A record without an owner
 * gets the activity's.
 */
function makeLead(world: World, activity: Activity, { username, phone, id: user_id }: AppUser, carxingID: number) {
  const owner = world.account(activity.sub_account_id)
  if (!owner) return
  const how = `报名了${activity.title}`
  const known = findByPhone(world, owner, phone)
  if (known?.sub_account_id) return updateCustomer(world, known, how)
  if (known) return takeFromPool(world, known, owner, how)
  const intention = carxingID ? { carxingID, businessType: 'new_car' } : undefined
  addCustomer(
    world,
    owner,
    new Fields({ name: username, phone, source: STORE_ACTIVITY, intention }),
    { is_temporary: 1, status: 0, create_source: 2, sub_account_id: owner.id, user_id },
    how,
  )
}

export const calls: Area = (_app, world) => {
  registerTransferable(world, { rows: () => signUpsOf(world), owner: 'sub_account_id' })

  world.simulatedEvents.push({
    name: 'signUpForActivity',
    label: '客户报名门店活动',
    fields: [{ name: 'activity', label: '活动编号（留空为最新进行中的活动）' }],
    run(input) {
      const wanted = input.number('activity')
      const running = activitiesOf(world).filter((activity) => statusOf(world, activity) === RUNNING)
      const activity = wanted ? running.find(({ id }) => id === wanted) : running[0]
      if (!activity) throw new Error('没有进行中的活动')
      const signUps = signUpsOf(world).filter(({ activity_id }) => activity_id === activity.id)
      const user = appUsersOf(world).findLast(({ id }) => !signUps.some(({ user_id }) => user_id === id))
      if (!user) throw new Error('所有客户都已报名')
      const signUp = signUpFor(activity, user.id, signUps.length)
      signUpsOf(world).unshift({ ...signUp, id: world.newId(), create_time: world.now() })
      activity.view_count++
      makeLead(world, activity, user, signUp.carxing_id)
      const message = `${user.username}报名了门店活动：${activity.title}`
      notify(
        world,
        signUp.sub_account_id,
        message,
        `/pages/marketing/storeActivityStat/storeActivityStat?id=${activity.id}`,
      )
    },
  })
}
