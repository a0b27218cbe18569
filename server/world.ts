import { randomBytes } from 'node:crypto'
import type { SimulatedEvent } from './events'
import { BOSS } from './positions'
import type { Account, Advert, PlannedAnswer, SentRequest, Store, StoredFile } from './records'

export const SMS_CODE = '123456'

const SMS_CODE_LIVES = 600

export type SmsPurpose = 'login' | 'register' | 'reset' | 'oldPhone' | 'newPhone' | 'staff' | 'transfer' | 'alipay'

/** Data of the back end that several areas share. Data of a single area is defined by `defineState`. */
export class World {
  accounts: Account[] = []
  stores: Store[] = []
  /** Account ids by token. */
  sessions = new Map<string, number>()
  /** Files by their path below /uploads/. */
  uploads = new Map<string, StoredFile>()
  /** Adverts by their position in the app. */
  adverts: Record<string, Advert[]> = {}
  /** Requests by the app, oldest first. A server that runs for long keeps only the latest, without their bodies. */
  requests: SentRequest[] = []
  /** Maintenance message for all users; `null` if there is none. */
  maintenanceMessage: string | null = null
  /** Events at /world, added by the areas. */
  simulatedEvents: SimulatedEvent[] = []
  /** Called every minute, for due reminders and neglected customers. */
  everyMinute: (() => void)[] = []

  private smsCodes = new Map<string, number>()
  private planned: (PlannedAnswer & { path: string; left: number })[] = []
  private lastId = 1000

  constructor(private readonly clock: () => number) {}

  /** Unix seconds, as the server sends all times. */
  now(): number {
    return Math.floor(this.clock() / 1000)
  }

  newId(): number {
    return ++this.lastId
  }

  /** Finds an account by its id or phone number. */
  account(who: number | string): Account | undefined {
    return this.accounts.find(({ id, phone }) => id === who || phone === who || `${id}` === who)
  }

  /** Like `account`, but throws an error if there is none. */
  requireAccount(who: number | string): Account {
    const account = this.account(who)
    if (!account) throw new Error(`没有这个账号：${who}`)
    return account
  }

  store(id: number): Store | undefined {
    return this.stores.find((store) => store.id === id)
  }

  /** The store that an account may change; `undefined` unless it is the boss. */
  ownStore(account: Account): Store | undefined {
    return account.position_id === BOSS ? this.store(account.shop_id) : undefined
  }

  signIn(account: Account): string {
    const token = randomBytes(16).toString('hex')
    this.sessions.set(token, account.id)
    return token
  }

  signedIn(token: string): Account | undefined {
    const id = this.sessions.get(token)
    return id === undefined ? undefined : this.account(id)
  }

  sendSms(phone: string, purpose: SmsPurpose) {
    this.smsCodes.set(`${purpose} ${phone}`, this.now() + SMS_CODE_LIVES)
  }

  /** Returns an error message for a typed code; `undefined` if it is valid. */
  smsCodeError(phone: string, purpose: SmsPurpose, code: string): string | undefined {
    const until = this.smsCodes.get(`${purpose} ${phone}`)
    if (!code) return '请输入验证码'
    if (until === undefined) return '请先获取验证码'
    if (until < this.now()) return '验证码已过期，请重新获取'
    if (code !== SMS_CODE) return '验证码错误'
  }

  clearSmsCode(phone: string, purpose: SmsPurpose) {
    this.smsCodes.delete(`${purpose} ${phone}`)
  }

  // Events outside the app

  /** Starts maintenance with a message to all users, or ends it with `null`. */
  maintenance(message: string | null) {
    this.maintenanceMessage = message
  }

  /** Ends a session, or all sessions of an account. */
  expire(tokenOrPhone: string) {
    const account = this.account(tokenOrPhone)
    for (const [token, id] of this.sessions) {
      if (token === tokenOrPhone || id === account?.id) this.sessions.delete(token)
    }
  }

  expireSms(phone: string) {
    for (const key of this.smsCodes.keys()) if (key.endsWith(` ${phone}`)) this.smsCodes.set(key, 0)
  }

  /** Replaces the next responses of a path; `*` for any path. */
  answerNext(path: string, answer: PlannedAnswer) {
    this.planned.push({ ...answer, path, left: answer.times ?? 1 })
  }

  /** Delays the next response of a path until the returned function is called. */
  holdNext(path: string): () => void {
    let release = () => {}
    this.answerNext(path, { until: new Promise((done) => (release = done)) })
    return release
  }

  /** Cancels everything planned with `answerNext`. */
  answerAsUsual() {
    this.planned = []
  }

  takePlannedAnswer(path: string): PlannedAnswer | undefined {
    const answer = this.planned.find((planned) => planned.path === path || planned.path === '*')
    if (answer && --answer.left <= 0) this.planned = this.planned.filter((other) => other !== answer)
    return answer
  }
}
