import { fromJson } from '@/utils/record'
import { wanOf } from './money'
import { recordLike, rowsLike } from './rows'

const blankActivity = {
  id: 0,
  title: '',
  /** Markup. */
  rule: '',
  status: 0,
  start_time: 0,
  end_time: 0,
  /** The cover. */
  show_picture: '',
  gallery: [{ img_path: '' }],
  /** The store's price and what it lies below the guide price, both in yuan. */
  carModel: [
    {
      carxing_id: 0,
      marketing_price: 0,
      margin_price: 0,
      carxing: { fullname: '', fengmian_image: '', price: 0 },
    },
  ],
  create_time: 0,
  /** Who published it. */
  subAccount: { name: '', head_image: '' },
}

/** What a store offers its customers for some time. */
export type Activity = typeof blankActivity

export const activityOf = (sent: unknown): Activity => recordLike(blankActivity, sent)

/** By the number that stands for each. */
export const activityStates = ['未开启', '进行中', '已结束']
export const [NOT_BEGUN, RUNNING, ENDED] = [0, 1, 2] as const

/** A model of an activity, as it is chosen and priced. */
export interface ActivityModel {
  /** The model's. */
  id: number
  full_name: string
  fengmian_image: string
  /** Guide price in yuan; 0 where nobody knows it. */
  price: number
  /** The store's price in 万, also as typed. */
  marketing_price: number | string
  /** What that lies below the guide price, in yuan; less than nothing when it lies above. */
  margin_price: number | string
  /** The platform's lowest offer. */
  lowResource?: { purchase_price: number; overtime: number } | null
  /** Its prices are missing, or nobody has looked at them yet. */
  checkPrice?: boolean
}

/** An activity as its form writes it and its preview shows it. */
export interface ActivityDraft {
  title: string
  rule: string
  show_picture: string
  detail_picture: string[]
  /** Unix seconds; nothing until they are chosen. */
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

/** What a published activity says, for its form and its preview. */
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

/** What a page was handed as text; one that nobody can read is blank. */
export function activityDraftIn(text?: string): ActivityDraft {
  const draft = recordLike({ ...blankActivityDraft(), detail_picture: [''], cars: [blankModel] }, fromJson(text))
  return {
    ...draft,
    start_time: Number(draft.start_time) || '',
    end_time: Number(draft.end_time) || '',
  }
}

export const activityModelsIn = (text?: string): ActivityModel[] => rowsLike(blankModel, fromJson(text))

/** What a new activity can begin with. */
export type ActivityTemplate = Pick<ActivityDraft, 'title' | 'rule' | 'show_picture' | 'detail_picture'>

declare module '@/runtime/bus' {
  interface BusEvents {
    /** The store's activities have changed. */
    refreshActivityList: void
    emitActCarxingList: ActivityModel[]
    emitActHisory: Activity
    emitActHisoryTemp: ActivityTemplate
    /** What the rule editor has written. */
    writtenRule: string
    emitRuleMaterial: string
    emitCoverMaterial: { img_path: string; title: string }
    emitDetailsMaterial: string[]
  }
}
