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

const nameOf = (key: string) => new Map<string, string | undefined>(Object.entries(FORM_NAMES)).get(key)

interface FormDraft {
  key: string
  data: object | null
  name?: string
}

const isDraft = (entry: unknown): entry is FormDraft => isRecord(entry) && typeof entry.key === 'string'
const drafts = () => storage.list(KEY).filter(isDraft)

/** Keeps what a form holds, under its own key or that of the one thing that it is about; null forgets it. */
export function JSetFormHistory(key: string, data: object | null) {
  const kept = drafts()
  const entry = kept.find((draft) => draft.key === key)
  if (entry) entry.data = data
  else kept.push({ key, data, name: nameOf(key) })
  // There are as many things as records: those without a draft leave nothing.
  storage.set(
    KEY,
    kept.filter((draft) => draft.data || draft.key in FORM_NAMES),
  )
}

export function JCheckFormHistory(key: string): object | null {
  return drafts().find((draft) => draft.key === key)?.data ?? null
}
