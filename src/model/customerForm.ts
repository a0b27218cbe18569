import { WECHAT, type Customer, type CustomerSource, type CustomerStatus, type TagChoice } from './customer'
import type { BusinessType, ChosenIntention } from './customerIntention'
import { BARE_MOBILE, dialled } from './mobile'

/** The car that a new customer is interested in. */
interface NewIntention {
  carxingID: number
  businessType: BusinessType
  /** What he gives for it. */
  oldCarxingID?: number
}

/** What the forms for customers and leads hold; each shows some of it. Drafts are kept under these names. */
export const blankForm = () => ({
  name: '',
  phone: '',
  wechat: '',
  recommender: '',
  recommender_type: 0,
  remark: '',
  /** Addresses of the pictures that have arrived. */
  uploadedImgs: [] as string[],
  tags: [] as TagChoice[],
  intention: null as NewIntention | null,
  intentionCarxingName: '',
  /** Names of products, for a lead that has no model in mind. */
  likeProduct: [] as string[],
  customerSource: null as CustomerSource | null,
  customerStatus: null as CustomerStatus | null,
  assistantAccountID: '' as number | string,
  assistantAccountName: '',
  /** Who is to follow him. */
  subAccountID: '' as number | string,
  subAccountName: '',
})

export type CustomerForm = ReturnType<typeof blankForm>

/** What his record says already. */
export const formOf = (customer: Customer): Partial<CustomerForm> => ({
  name: customer.customer_name,
  phone: dialled(customer.phone),
  wechat: customer.wechat,
  recommender: customer.recommender,
  recommender_type: customer.recommender_type,
  remark: customer.remark,
  uploadedImgs: customer.attachment.flatMap(({ file_path }) => file_path || []),
  tags: customer.tag,
  customerSource: customer.source_text ? { id: customer.source, name: customer.source_text } : null,
  customerStatus: customer.status ? { id: customer.status, value: customer.status_text, explain: '' } : null,
  assistantAccountID: customer.assistant_sub_account_id || '',
  assistantAccountName: customer.assistant_sub_account_name,
})

/** A car has to be given only where it is traded in. */
export const chosenIntention = (chosen: ChosenIntention): Pick<CustomerForm, 'intention' | 'intentionCarxingName'> => ({
  intention: {
    carxingID: chosen.carxingID,
    businessType: chosen.business,
    ...(chosen.business === 'displace' && { oldCarxingID: chosen.oldCarxingID }),
  },
  intentionCarxingName: chosen.carxingName,
})

// What keeps a form from being sent.

const WRONG_PHONE = '手机号码格式错误'
const wechat = ['', WECHAT, '微信号为6至20位,以字母开头,字母,数字,减号,下划线'] as const

export const customerNeeds = { phone: ['请填写客户手机号', BARE_MOBILE, WRONG_PHONE], wechat } as const
export const leadNeeds = { phone: ['请输入手机号', BARE_MOBILE, WRONG_PHONE], wechat } as const

/** First whatever is empty, then whatever is wrong. */
export const conversionNeeds = {
  name: '请填写称呼或昵称',
  phone: '请填写客户手机号',
  customerStatus: '请选择客户状态',
  customerSource: '请选择客户来源',
  wechat({ phone, wechat }: CustomerForm) {
    if (!BARE_MOBILE.test(phone)) return WRONG_PHONE
    if (wechat && !/^[a-zA-Z][-_a-zA-Z0-9]{5,}$/.test(wechat)) return '微信号格式仅限英文字符及数字'
    return wechat.length > 20 && '微信号长度在20位内'
  },
} as const

// As the server takes them. What has no value is left out.

/** Without a name he is called by his number. */
const person = ({ name, phone, wechat, customerSource, recommender, remark }: CustomerForm) => ({
  name: name || phone,
  phone,
  wechat,
  source: customerSource?.id,
  recommender,
  remark,
})

const customer = (form: CustomerForm) => ({
  ...person(form),
  status: form.customerStatus ? `${form.customerStatus.id}` : undefined,
  tags: form.tags.map(({ id }) => id),
  assistant_sub_account_id: form.assistantAccountID,
})

export const newCustomer = (form: CustomerForm) => ({
  ...customer(form),
  intention: form.intention ?? {},
  recommender_type: 0,
  is_temporary: 0,
  attachment: form.uploadedImgs,
})

export const changedCustomer = (id: number | string, form: CustomerForm) => ({
  ...customer(form),
  id,
  attachment: form.uploadedImgs,
})

/** Also for a customer who goes straight into the pool. */
export const newLead = (form: CustomerForm) => ({
  ...person(form),
  subAccountID: form.subAccountID,
  recommender_type: 0,
  attachment: form.uploadedImgs,
})

/** His pictures and who follows him stay as they are. */
export const changedLead = (id: number | string, form: CustomerForm) => ({ ...person(form), id })

export const convertedLead = (clueID: number | string, form: CustomerForm) => ({
  ...customer(form),
  clueID,
  intention: form.likeProduct.join(','),
})
