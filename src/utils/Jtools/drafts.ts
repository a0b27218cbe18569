import { storage } from '@/runtime/device'
import { isRecord } from '../record'

const KEY = 'JformHistory'

/** Forms with drafts, and the name stored with a draft. */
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

const isOfForm = ({ key }: FormDraft) => Object.hasOwn(FORM_NAMES, key)
/** Limit for drafts of single records, of which there can be many. The oldest is removed. */
const MAX_RECORDS = 40

/** Stores the draft of a form, or of a single record under its own key. null deletes it. */
export function JSetFormHistory(key: string, data: object | null) {
  const draft = { key, data, name: nameOf(key) }
  const kept = drafts()
  const forms = kept.filter(isOfForm)
  const records = kept.filter((other) => !isOfForm(other) && other.key !== key)
  const index = forms.findIndex((other) => other.key === key)
  if (isOfForm(draft)) forms.splice(index < 0 ? forms.length : index, 1, draft)
  else if (data) records.push(draft)
  storage.set(KEY, [...forms, ...records.slice(-MAX_RECORDS)])
}

export function JCheckFormHistory(key: string): object | null {
  return drafts().find((draft) => draft.key === key)?.data ?? null
}
