import { notify } from '../../notify'
import { HOUR, MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { providers, storeNamed, type OwnerIds } from '../shop/owners'
import { markUnread } from '../shop/unread'
import { acceptsQuotes, endOf, wantedCarsOf, type WantedCar } from '../xunche/wantedCars'

/** A provider's quote for a dealer's request. */
export interface Quote extends OwnerIds {
  id: number
  xunche_id: number
  offer_price: number
  freight: string
  remark: string
  /** 1 in stock, 2 to come. */
  resource_status: number
  /** Validity in hours. */
  offer_valid: number
  /** Location of the car. */
  suozaidi_addr: string
  location: { big_area_id: number; province_id: number }[]
  createtime: number
  /** 0 open, 1 accepted, -1 expired. */
  status: 0 | 1 | -1
}

const notes = ['现车在店，手续三天内办妥', '', '店票，可以送到店里']

/** Oldest first: a deal refers to a quote by its index. */
export const quotesOf = defineState((world): Quote[] => {
  const quoters = [...providers(world), storeNamed(world, '远帆汽车资源')]
  let id = 9000
  const quotesOn = (wantedCar: WantedCar, index: number) =>
    quoters.slice(0, wantedCar.isDealt ? 2 : (index * 3) % 4).map((quoter, place): Quote => ({
      id: id++,
      xunche_id: wantedCar.id,
      offer_price: Math.round((wantedCar.price * nth([93, 95.5, 101.5, 91, 97], index + place)) / 10000) * 100,
      freight: nth(['800', '1200', ''], index + place),
      remark: nth(notes, index + place),
      resource_status: 1,
      offer_valid: 168,
      suozaidi_addr: '东区',
      location: [{ big_area_id: 1, province_id: 0 }],
      createtime: wantedCar.createtime + (place + 1) * 3 * MINUTE,
      status: wantedCar.isDealt && place === 0 ? 1 : index % 5 === 4 && place === 1 ? -1 : 0,
      ...quoter,
    }))
  return wantedCarsOf(world)
    .flatMap(quotesOn)
    .sort((a, b) => a.createtime - b.createtime)
})

/** Current status. A quote expires on its own, or together with the request. */
export function stateOf(world: World, quote: Quote): Quote['status'] {
  if (quote.status !== 0) return quote.status
  const wantedCar = wantedCarsOf(world).find(({ id }) => id === quote.xunche_id)
  const isOpen =
    wantedCar && acceptsQuotes(world, wantedCar) && quote.createtime + quote.offer_valid * HOUR > world.now()
  return isOpen ? 0 : -1
}

/** The newest quote of each person, in the order of their first ones. `num` counts their quotes. */
export function quotesOn(world: World, wantedCar: WantedCar): (Quote & { num: number })[] {
  const found = new Map<string, Quote & { num: number }>()
  for (const quote of quotesOf(world)) {
    if (quote.xunche_id !== wantedCar.id) continue
    const who = `${quote.shop_id} ${quote.sub_account_id}`
    found.set(who, { ...quote, status: stateOf(world, quote), num: (found.get(who)?.num ?? 0) + 1 })
  }
  return [...found.values()]
}

/** Adds a quote, which replaces older ones of the same person. */
export function quote(world: World, wantedCar: WantedCar, quoter: OwnerIds, details: Partial<Quote>): Quote {
  const quotes = quotesOf(world)
  for (const older of quotes) {
    const isOwn = older.shop_id === quoter.shop_id && older.sub_account_id === quoter.sub_account_id
    if (isOwn && older.xunche_id === wantedCar.id && older.status === 0) older.status = -1
  }
  const newQuote: Quote = {
    offer_price: wantedCar.price,
    freight: '',
    remark: '',
    resource_status: 1,
    offer_valid: 168,
    suozaidi_addr: '',
    location: [],
    ...details,
    id: world.newId(),
    xunche_id: wantedCar.id,
    createtime: world.now(),
    status: 0,
    ...quoter,
  }
  quotes.push(newQuote)
  markUnread(world, wantedCar, 'myPage_xunche_offer')
  const message = `${world.store(quoter.shop_id)?.name}给您的寻车报价了：${wantedCar.carxing.fullname}`
  notify(world, wantedCar, message, `/pages/client/myXuncheDetail/myXuncheDetail?id=${wantedCar.id}`)
  return newQuote
}

/** Accepts a quote and closes the request. */
export function acceptQuote(world: World, taken: Quote) {
  const wantedCar = wantedCarsOf(world).find(({ id }) => id === taken.xunche_id)
  taken.status = 1
  if (wantedCar) wantedCar.isDealt = true
}

/** Reopens a request and its quote after a cancelled trade. Their validity isn't extended. */
export function reopenQuote(world: World, freed: Quote) {
  const wantedCar = wantedCarsOf(world).find(({ id }) => id === freed.xunche_id)
  freed.status = 0
  if (wantedCar) wantedCar.isDealt = false
}

/** "0" no quote yet, "1" quotes received, "2" expired, "3" dealt. */
export const wantedCarStatus = (world: World, wantedCar: WantedCar) =>
  wantedCar.isDealt ? '3' : endOf(wantedCar) <= world.now() ? '2' : quotesOn(world, wantedCar).length > 0 ? '1' : '0'
