import { fromJson } from '@/utils/record'
import { wanOf } from './money'
import { recordLike, rowsLike } from './rows'

const blankActivity = {
  id: 0,
  title: '',
  /** HTML. */
  rule: '',
  status: 0,
  start_time: 0,
  end_time: 0,
  /** Cover picture. */
  show_picture: '',
  gallery: [{ img_path: '' }],
  /** The store's price and its discount from the guide price, in yuan. */
  carModel: [
    {
      carxing_id: 0,
      marketing_price: 0,
      margin_price: 0,
      carxing: { fullname: '', fengmian_image: '', price: 0 },
    },
  ],
  create_time: 0,
  /** Publisher. */
  subAccount: { name: '', head_image: '' },
}

/** A time-limited promotion for a store's customers. */
export type Activity = typeof blankActivity

export const activityOf = (sent: unknown): Activity => recordLike(blankActivity, sent)

/** Indexed by `status`. */
export const activityStates = ['未开启', '进行中', '已结束']
export const [NOT_BEGUN, RUNNING, ENDED] = [0, 1, 2] as const

/** A car model in an activity's form, with its price. */
export interface ActivityModel {
  id: number
  full_name: string
  fengmian_image: string
  /** Guide price in yuan; 0 if unknown. */
  price: number
  /** The store's price in 万, as text while it is being typed. */
  marketing_price: number | string
  /** Discount from the guide price in yuan; negative if the store's price is higher. */
  margin_price: number | string
  /** The platform's lowest offer. */
  lowResource?: { purchase_price: number; overtime: number } | null
  /** The prices are missing or haven't been confirmed. */
  checkPrice?: boolean
}

export interface ActivityDraft {
  title: string
  rule: string
  show_picture: string
  detail_picture: string[]
  /** Unix seconds; empty until chosen. */
  start_time: number | ''
  end_time: number | ''
  cars: ActivityModel[]
}

export const blankActivityDraft = (): ActivityDraft => ({
  title: '',
  rule: '',
  show_picture: '',
  detail_picture: [],
  start_time: '',
  end_time: '',
  cars: [],
})

export const draftOfActivity = (activity: Activity): ActivityDraft => ({
  title: activity.title,
  rule: activity.rule,
  show_picture: activity.show_picture,
  detail_picture: activity.gallery.map(({ img_path }) => img_path),
  start_time: activity.start_time || '',
  end_time: activity.end_time || '',
  cars: activity.carModel.map(({ carxing_id, carxing, marketing_price, margin_price }) => ({
    id: carxing_id,
    full_name: carxing.fullname,
    fengmian_image: carxing.fengmian_image,
    price: carxing.price,
    marketing_price: wanOf(marketing_price),
    margin_price,
  })),
})

const blankModel = {
  id: 0,
  full_name: '',
  fengmian_image: '',
  price: 0,
  marketing_price: '',
  margin_price: '',
}

/** Parses a draft from a page parameter; blank if it is invalid. */
export function activityDraftIn(text?: string): ActivityDraft {
  const draft = recordLike({ ...blankActivityDraft(), detail_picture: [''], cars: [blankModel] }, fromJson(text))
  return {
    ...draft,
    start_time: Number(draft.start_time) || '',
    end_time: Number(draft.end_time) || '',
  }
}

export const activityModelsIn = (text?: string): ActivityModel[] => rowsLike(blankModel, fromJson(text))

/** Fields that a template fills in. */
export type ActivityTemplate = Pick<ActivityDraft, 'title' | 'rule' | 'show_picture' | 'detail_picture'>

declare module '@/runtime/bus' {
  interface BusEvents {
    refreshActivityList: void
    emitActCarxingList: ActivityModel[]
    emitActHisory: Activity
    emitActHisoryTemp: ActivityTemplate
    /** Result of the rule editor. */
    writtenRule: string
    emitRuleMaterial: string
    emitCoverMaterial: { img_path: string; title: string }
    emitDetailsMaterial: string[]
  }
}
