import { campaignPosters } from '../../materials'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { modelAt } from '../car/models'
import { appUsersOf } from '../user'

export interface Campaign {
  id: number
  title: string
  start_time: number
  stop_time: number
  share_poster_image: string
}

/** A store's participation in a campaign. */
export interface Entry {
  id: number
  activity_id: number
  shop_id: number
  create_time: number
}

export interface Bargain {
  id: number
  entry_id: number
  user_id: number
  carxing_id: number
  margin_price: string
  assist_num: number
  helpers: { id: number; user_id: number; available_price: string }[]
  create_time: number
  /** Can be redeemed in the store once enough friends have helped. */
  code: string
  isWrittenOff: boolean
}

/** First and last day relative to today, newest first. */
const periods: [from: number, to: number][] = [
  [12, 26],
  [-9, 12],
  [-58, -30],
]

export const campaignsOf = defineState((world): Campaign[] => {
  /** 10 a.m. in China. */
  const today = world.now() - (world.now() % DAY) + 2 * HOUR
  return periods.map(([from, to], index) => ({
    id: 43 - index,
    title: nth(campaignPosters, index).title,
    start_time: today + from * DAY,
    stop_time: today + to * DAY,
    share_poster_image: `/static/sample/posters/${nth(campaignPosters, index).file}`,
  }))
})

export const campaignOf = (world: World, { activity_id }: Entry) =>
  campaignsOf(world).find(({ id }) => id === activity_id)

/** All sample stores take part in all campaigns. */
export const entriesOf = defineState((world): Entry[] =>
  campaignsOf(world).flatMap(({ id, start_time }, index) =>
    world.stores.map((store, place) => ({
      id: 900 - index * 100 + place,
      activity_id: id,
      shop_id: store.id,
      create_time: Math.min(start_time, world.now()) - 6 * DAY + place * HOUR,
    })),
  ),
)

/** Number of participants in the first store, by campaign. */
const crowds = [0, 34, 18]
const helpersFor = (index: number, needed: number) => (index % 3 === 1 ? needed : (index * 7) % needed)

/** Unique codes of six characters. Neighbouring ids have very different ones. */
export const codeFor = (id: number) => ((id * 7919 + 60466176) % 2176782336).toString(36).padStart(6, '0').slice(-6)

export const bargainsOf = defineState((world): Bargain[] => {
  const users = appUsersOf(world)
  return entriesOf(world)
    .filter(({ shop_id }) => shop_id === world.stores[0]?.id)
    .flatMap((entry, place) => {
      const campaign = campaignOf(world, entry)
      const from = campaign?.start_time ?? 0
      const span = Math.min(world.now(), campaign?.stop_time ?? 0) - from
      const crowd = crowds[place] ?? 0
      return Array.from({ length: crowd }, (_, index): Bargain => {
        const id = 5100 + place * 100 + index
        const assist_num = nth([8, 10, 15], index)
        return {
          id,
          entry_id: entry.id,
          user_id: nth(users, place * 41 + index * 3).id,
          carxing_id: modelAt(index % 6).id,
          margin_price: `${nth([3000, 5000, 8000, 6000], index)}元`,
          assist_num,
          helpers: Array.from({ length: helpersFor(index, assist_num) }, (_, at) => ({
            id: id * 100 + at,
            user_id: nth(users, index * 5 + at * 7 + 2).id,
            available_price: (1 + ((index + at * 3) % 9) * 0.5).toFixed(2),
          })),
          create_time: Math.round(from + (span * (index + 1)) / (crowd + 1)),
          code: codeFor(id),
          isWrittenOff: index % 6 === 1,
        }
      })
    })
})
