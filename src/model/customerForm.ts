import { WECHAT, type Customer, type CustomerSource, type CustomerStatus, type TagChoice } from './customer'
import type { BusinessType, ChosenIntention } from './customerIntention'
import { missing } from './missing'
import { BARE_MOBILE, stripSeparators } from './mobile'

/** The car that interests a new customer. */
interface NewIntention {
  carxingID: number
  businessType: BusinessType
  /** The trade-in. */
  oldCarxingID?: number
}

/** Fields of the forms for customers and leads; each form shows some of them. Stored drafts use these names. */
export const blankForm = () => ({
  name: '',
  phone: '',
  wechat: '',
  recommender: '',
  recommender_type: 0,
  remark: '',
  /** URLs of the uploaded pictures. */
  uploadedImgs: [] as string[],
  tags: [] as TagChoice[],
  intention: null as NewIntention | null,
  intentionCarxingName: '',
  /** Product names, for leads without a specific model. */
  likeProduct: [] as string[],
  customerSource: null as CustomerSource | null,
  customerStatus: null as CustomerStatus | null,
  assistantAccountID: '' as number | string,
  assistantAccountName: '',
  /** The future owner. */
  subAccountID: '' as number | string,
  subAccountName: '',
})

export type CustomerForm = ReturnType<typeof blankForm>

/** Form values of an existing customer. */
export const formOf = (customer: Customer): Partial<CustomerForm> => ({
  name: customer.customer_name,
  phone: stripSeparators(customer.phone),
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

/** The old car is needed for trade-ins only. */
export const chosenIntention = (chosen: ChosenIntention): Pick<CustomerForm, 'intention' | 'intentionCarxingName'> => ({
  intention: {
    carxingID: chosen.carxingID,
    businessType: chosen.business,
    ...(chosen.business === 'displace' && { oldCarxingID: chosen.oldCarxingID }),
  },
  intentionCarxingName: chosen.carxingName,
})

// Validation

const WRONG_PHONE = '手机号码格式错误'
const wechat = ['', WECHAT, '微信号为6至20位,以字母开头,字母,数字,减号,下划线'] as const

export const customerNeeds = { phone: ['请填写客户手机号', BARE_MOBILE, WRONG_PHONE], wechat } as const
export const leadNeeds = { phone: ['请输入手机号', BARE_MOBILE, WRONG_PHONE], wechat } as const

/** Empty fields are reported before invalid ones. */
export const conversionError = (form: CustomerForm) =>
  missing(form, {
    name: '请填写称呼或昵称',
    phone: '请填写客户手机号',
    customerStatus: '请选择客户状态',
    customerSource: '请选择客户来源',
  }) ??
  missing(form, {
    phone: ['', BARE_MOBILE, WRONG_PHONE],
    wechat: ({ wechat }) =>
      wechat && !/^[a-zA-Z][-_a-zA-Z0-9]{5,}$/.test(wechat)
        ? '微信号格式仅限英文字符及数字'
        : wechat.length > 20 && '微信号长度在20位内',
  })

// Request bodies. Undefined fields are omitted.

/** The phone number replaces a missing name. */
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

/** Also for customers that are added to the pool. */
export const newLead = (form: CustomerForm) => ({
  ...person(form),
  subAccountID: form.subAccountID,
  recommender_type: 0,
  attachment: form.uploadedImgs,
})

/** Leaves the pictures and the owner as they are. */
export const changedLead = (id: number | string, form: CustomerForm) => ({ ...person(form), id })

export const convertedLead = (clueID: number | string, form: CustomerForm) => ({
  ...customer(form),
  clueID,
  intention: form.likeProduct.join(','),
})
