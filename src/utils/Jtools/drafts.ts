import { storage } from '@/runtime/device'
import { isRecord } from '../record'

const KEY = 'JformHistory'

const FORM_NAMES = {
  verbalTrickForm: '营销话术',
  activityForm: '门店活动',
  clueForm: '公海线索、客户管理',
  customerForm: '客户管理',
  orderForm: '订单管理',
  recommendForm: '车型推荐',
  xuncheForm: '发布寻车',
  sourceForm: '发布车源',
  usedcarForm: '发布二手车',
  singleForm: '新增收单',
  khcircleForm: undefined,
  thcircleForm: undefined,
}

/** Forms that share a key share their draft. */
export type FormKey = keyof typeof FORM_NAMES

interface FormDraft {
  key: string
  data: object | null
  name?: string
}

const isDraft = (entry: unknown): entry is FormDraft => isRecord(entry) && typeof entry.key === 'string'
const drafts = () => storage.list(KEY).filter(isDraft)

/** Keeps what a form holds; null forgets it. */
export function JSetFormHistory(key: FormKey, data: object | null) {
  const kept = drafts()
  const entry = kept.find((draft) => draft.key === key)
  if (entry) entry.data = data
  else kept.push({ key, data, name: FORM_NAMES[key] })
  storage.set(KEY, kept)
}

export function JCheckFormHistory(key: FormKey): object | null {
  return drafts().find((draft) => draft.key === key)?.data ?? null
}
