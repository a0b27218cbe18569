import { reactive, watch } from 'vue'
import { missing } from '@/model/missing'

/**
 * Validates fields while typing and on blur.
 *
 * @example
 * const errors = useFieldErrors(form, { name: '请输入姓名' })
 * // on the field: :error-message="errors.of.name" @blur="errors.test('name')"
 * // before sending: if (errors.any()) return
 */
export function useFieldErrors<Form extends object>(form: Form, needs: Parameters<typeof missing<Form>>[1]) {
  type Field = keyof Form & string
  const of = reactive<Partial<Record<string, string>>>({})
  const fields = Object.keys(needs) as Field[]

  const test = (field: Field) => {
    const need: typeof needs = { [field]: needs[field] } as typeof needs
    of[field] = missing(form, need)?.message
    return of[field]
  }
  for (const field of fields) {
    watch(
      () => form[field],
      () => test(field),
    )
  }

  return { of, test, any: () => fields.map(test).some(Boolean) }
}
