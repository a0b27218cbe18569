import { reactive } from 'vue'
import { useDraft, useEdit } from '@/forms/draft'
import { customerFrom, type Customer } from '@/model/customer'
import { blankForm, chosenIntention, formOf, type CustomerForm } from '@/model/customerForm'
import { bareMobile } from '@/model/mobile'
import type { Answer } from '@/runtime/answer'
import { onChoice } from '@/runtime/bus'
import { usePage } from '@/runtime/pages'
import { useRecord } from '@/runtime/ui'

type Typed = 'name' | 'phone' | 'wechat' | 'recommender' | 'remark'
type Chosen = 'tags' | 'intention' | 'likeProduct' | 'customerSource' | 'customerStatus' | 'assistant' | 'follower'

export interface FormRow {
  field: Typed | Chosen | 'pictures'
  label: string
  hint?: string
  required?: boolean
}

/**
 * Applies choices made on the pickers' pages. Called by the page, not by its rows: after a reload under a picker,
 * they don't exist until the record has loaded.
 */
export function applyChoices(form: CustomerForm) {
  const change = (chosen: Partial<CustomerForm>) => void Object.assign(form, chosen)
  onChoice('formTagsConfirm', (tags) => change({ tags }))
  onChoice('formLikeProduct', (likeProduct) => change({ likeProduct }))
  onChoice('submitIntention', (chosen) => change(chosenIntention(chosen)))
  onChoice('formSourceConfirm', (customerSource) => change({ customerSource }))
  onChoice('helpTheSingle', ({ accountID, name }) =>
    change({ assistantAccountID: accountID, assistantAccountName: name }),
  )
  onChoice('followPeople', ({ accountID, name }) => change({ subAccountID: accountID, subAccountName: name }))
}

const nobody: Answer<Customer> = { data: customerFrom({ create_source: 1 }) }

/**
 * A form that creates a record or, with `type` "edit" in the URL, changes one. Drafts belong to the phone number or
 * id in the URL.
 */
export function useRecordForm(
  key: 'customerForm' | 'clueForm',
  ask: (id: string) => Promise<Answer<Customer>>,
  asksAlways = false,
) {
  const { query } = usePage<{ type?: string; id?: string; name?: string; phone?: string }>()
  const isEdit = query.type === 'edit'
  const form = reactive({ ...blankForm(), name: query.name ?? '', phone: bareMobile(query.phone ?? '') })
  const draft = isEdit ? useEdit(form) : useDraft(key, form, { asksAlways })

  applyChoices(form)

  const record = useRecord(() => (isEdit ? ask(query.id ?? '') : Promise.resolve(nobody)), {
    onLoad: (customer) => void (isEdit && draft.fill(formOf(customer))),
  })
  return { form, draft, record, isEdit, id: query.id ?? '' }
}
