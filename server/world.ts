import { randomBytes } from 'node:crypto'
import type { OutsideEvent } from './outside'
import type {
  Account,
  Advert,
  Feedback,
  JoinRequest,
  PlannedAnswer,
  Review,
  SentRequest,
  Store,
  StoredFile,
} from './records'
import { sampleAdverts } from './sample/adverts'
import { documents } from './sample/documents'
import { BOSS, people, SALESPERSON } from './sample/people'
import { storePictures } from './sample/pictures'
import { sampleFeedback, wechatCodes } from './sample/platform'

export const SMS_CODE = '123456'

const SMS_CODE_LIVES = 600

export type SmsPurpose = 'login' | 'register' | 'reset' | 'oldPhone' | 'newPhone'

/** What one instance of the back end knows and several areas share, and what can happen to it outside the app. */
export class World {
  accounts: Account[] = []
  stores: Store[] = []
  joinRequests: JoinRequest[] = []
  /** Account ids by token. */
  sessions = new Map<string, number>()
  /** Accounts that have proved their old phone number and may set a new one. */
  changingPhone = new Set<number>()
  /** Files by their path below /uploads/. */
  uploads = new Map<string, StoredFile>()
  feedback: Feedback[] = []
  complaints: Record<string, unknown>[] = []
  traces: { account_id: number; eventID: string; ext: Record<string, unknown> }[] = []
  errorLogs: string[] = []
  /** Adverts by their position in the app. */
  adverts: Record<string, Advert[]> = sampleAdverts()
  /** How much waits on the workbench, by account and tool. */
  unread = new Map<number, Record<string, number>>()
  newestApp = { version: '2.5.6', content: '', downloadUrl: '', to_update: false }
  /** Every request that the app sent, oldest first. */
  requests: SentRequest[] = []
  /** Text shown to everybody while the system is closed. */
  closedText: string | null = null
  /** What areas add to the things that a person can let happen at /world. */
  outside: OutsideEvent[] = []

  private settings = new Map<number, Map<string, number>>()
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

  store(id: number): Store | undefined {
    return this.stores.find((store) => store.id === id)
  }

  /** The store that an account may change: only its boss can. */
  ownStore(account: Account): Store | undefined {
    return account.position_id === BOSS ? this.store(account.shop_id) : undefined
  }

  settingsOf({ id }: Account): Map<string, number> {
    const settings =
      this.settings.get(id) ??
      new Map([
        ['voice_reminder', 1],
        ['sms_reminder', 1],
      ])
    this.settings.set(id, settings)
    return settings
  }

  joinRequest(account: Account): JoinRequest | undefined {
    return this.joinRequests.find((request) => request.account_id === account.id)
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

  /** The platform's reviewer looks at the identity or company papers of an account. */
  review(who: number | string, subject: 'identity' | 'company', verdict: 'pass' | 'partly' | 'reject', reason = '') {
    const account = this.known(who)
    const store = this.store(account.shop_id)
    const status = ({ pass: 1, reject: 2, partly: 3 } as const)[verdict]
    const why = verdict === 'pass' ? '' : reason || '照片不清晰，请重新上传'
    if (subject === 'identity') {
      if (!account.info) throw new Error('该账号还没有提交身份资料')
      Object.assign(account.info, { op_idcard_status: status, op_idcard_bohui_reason: why })
    } else {
      if (!store) throw new Error('该账号还没有门店')
      Object.assign(store, { renzheng_status: status, renzheng_bohui_reason: why })
    }
    if (store?.manager_id === account.id) {
      const identity: Review = account.info?.op_idcard_status ?? -1
      store.authentication_type = identity !== 1 ? 0 : store.renzheng_status === 1 ? 3 : 1
    }
  }

  /** The boss of a store answers somebody who asked to join it. */
  admit(who: number | string, verdict: 'pass' | 'reject', reason = '') {
    const account = this.known(who)
    const request = this.joinRequest(account)
    if (!request) throw new Error('该账号没有入店申请')
    if (verdict === 'reject') {
      Object.assign(request, { status: 'refused', reason: reason || '门店暂不招人' })
      return
    }
    this.joinRequests = this.joinRequests.filter((other) => other !== request)
    const { shop_id, name, head_image } = request
    Object.assign(account, { shop_id, name, head_image, position_id: SALESPERSON, auth_ids: [3, 5] })
  }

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

  /** Announces a new version of the app; its package holds nothing. */
  release(version: string, content: string, downloadUrl = `/uploads/app/${version}.apk`) {
    this.uploads.set(`app/${version}.apk`, { type: 'application/octet-stream', content: Buffer.alloc(3_400_000) })
    this.newestApp = { version, content, downloadUrl, to_update: true }
  }

  /** The platform answers the newest open feedback of an account. */
  replyToFeedback(who: number | string, text: string) {
    const { id } = this.known(who)
    const open = this.feedback.find((feedback) => feedback.account_id === id && !feedback.process_content)
    if (!open) throw new Error('该账号没有待回复的反馈')
    Object.assign(open, { process_content: text, update_time: this.now() })
  }

  /** An account earned points that it will be told about. */
  earnPoints(who: number | string, score: number) {
    this.known(who).scoreTip = { identity: 1, score }
  }

  /** Coins arrive at the store of an account. */
  giveCoins(who: number | string, coins: number) {
    const store = this.store(this.known(who).shop_id)
    if (!store) throw new Error('该账号还没有门店')
    store.shopcoin += coins
  }

  /** Approvals wait on the workbench of an account, and appointments that it hasn't looked at; nothing else does. */
  leaveWork(who: number | string, sum: number, sign = 0) {
    this.unread.set(this.known(who).id, { toDo: sum, lookAtCar: sign })
  }

  /** Lets the next calls of a path answer otherwise; the path `*` stands for every call. */
  answerNext(path: string, answer: PlannedAnswer) {
    this.planned.push({ ...answer, path, left: answer.times ?? 1 })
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

  private known(who: number | string): Account {
    const account = this.account(who)
    if (!account) throw new Error(`没有这个账号：${who}`)
    return account
  }
}

export function createWorld({ now = Date.now }: { now?: () => number } = {}): World {
  const world = new World(now)
  people(world)
  storePictures(world)
  documents(world)
  wechatCodes(world)
  sampleFeedback(world)
  return world
}
