import { randomBytes } from 'node:crypto'
import type { OutsideEvent } from './events'
import { BOSS } from './positions'
import type { Account, Advert, PlannedAnswer, SentRequest, Store, StoredFile } from './records'

export const SMS_CODE = '123456'

const SMS_CODE_LIVES = 600

export type SmsPurpose = 'login' | 'register' | 'reset' | 'oldPhone' | 'newPhone' | 'staff' | 'transfer' | 'alipay'

/** What one instance of the back end knows about everybody. What belongs to an area is a `part` of that area. */
export class World {
  accounts: Account[] = []
  stores: Store[] = []
  /** Account ids by token. */
  sessions = new Map<string, number>()
  /** Files by their path below /uploads/. */
  uploads = new Map<string, StoredFile>()
  /** Adverts by their position in the app. */
  adverts: Record<string, Advert[]> = {}
  /** Every request that the app sent, oldest first; where the server lasts, the latest without what they carried. */
  requests: SentRequest[] = []
  /** Text shown to everybody while the system is closed. */
  closedText: string | null = null
  /** What areas add to the things that a person can let happen at /world. */
  outside: OutsideEvent[] = []
  /** What areas look after as time passes: a reminder is due, a customer was forgotten. */
  passing: (() => void)[] = []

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

  /** The account that somebody outside the app means. */
  known(who: number | string): Account {
    const account = this.account(who)
    if (!account) throw new Error(`没有这个账号：${who}`)
    return account
  }

  store(id: number): Store | undefined {
    return this.stores.find((store) => store.id === id)
  }

  /** The store that an account may change: only its boss can. */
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

  /** Says what is wrong with a typed code; nothing when it is right. */
  smsFault(phone: string, purpose: SmsPurpose, code: string): string | undefined {
    const until = this.smsCodes.get(`${purpose} ${phone}`)
    if (!code) return '请输入验证码'
    if (until === undefined) return '请先获取验证码'
    if (until < this.now()) return '验证码已过期，请重新获取'
    if (code !== SMS_CODE) return '验证码错误'
  }

  useSms(phone: string, purpose: SmsPurpose) {
    this.smsCodes.delete(`${purpose} ${phone}`)
  }

  // What happens outside the app.

  /** Closes the system with a message for everybody, or opens it again. */
  maintenance(message: string | null) {
    this.closedText = message
  }

  /** Ends a session, or all sessions of an account. */
  expire(tokenOrPhone: string) {
    const account = this.account(tokenOrPhone)
    for (const [token, id] of this.sessions) {
      if (token === tokenOrPhone || id === account?.id) this.sessions.delete(token)
    }
  }

  /** Lets the SMS codes sent to a phone grow too old. */
  expireSms(phone: string) {
    for (const key of this.smsCodes.keys()) if (key.endsWith(` ${phone}`)) this.smsCodes.set(key, 0)
  }

  /** Lets the next calls of a path answer otherwise; the path `*` stands for every call. */
  answerNext(path: string, answer: PlannedAnswer) {
    this.planned.push({ ...answer, path, left: answer.times ?? 1 })
  }

  /** Keeps the next answer of a path back until it is let go: `const letGo = world.holdNext(path)`. */
  holdNext(path: string): () => void {
    let letGo = () => {}
    this.answerNext(path, { until: new Promise((done) => (letGo = done)) })
    return letGo
  }

  /** Takes back what `answerNext` planned. */
  answerAsUsual() {
    this.planned = []
  }

  takePlannedAnswer(path: string): PlannedAnswer | undefined {
    const answer = this.planned.find((planned) => planned.path === path || planned.path === '*')
    if (answer && --answer.left <= 0) this.planned = this.planned.filter((other) => other !== answer)
    return answer
  }
}
