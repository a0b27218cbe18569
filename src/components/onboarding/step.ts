import { shallowReactive, watch } from 'vue'
import { storage } from '@/runtime/device'
import { usePage } from '@/runtime/pages'
import { isRecord } from '@/utils/record'

const KEY = 'steps'
const OWNER = 'steps of'

function keptSteps(): Record<string, unknown> {
  const kept: unknown = JSON.parse(sessionStorage.getItem(KEY) ?? 'null')
  return isRecord(kept) && storage.text('Jtoken') ? kept : {}
}

/** If the storage is full, the steps are removed. */
function store(key: string, text: string) {
  try {
    sessionStorage.setItem(key, text)
  } catch {
    sessionStorage.removeItem(key)
  }
}

const storeStep = (name: string, step: object) => store(KEY, JSON.stringify({ ...keptSteps(), [name]: step }))

/** Called once all forms are submitted. */
export const forgetSteps = () => sessionStorage.removeItem(KEY)

/** Keeps the steps if the same user signs in again. Another user must not see them. */
export function keepStepsOf(phone: string) {
  if (sessionStorage.getItem(OWNER) !== phone) forgetSteps()
  store(OWNER, phone)
}

/**
 * The form of one step in a series of pages. It is restored when the user returns to the page, or if the phone has
 * closed the app while the camera was open. The previous page passes its data through the channel `name`. Of these,
 * only changed values replace what was typed.
 */
export function useStep<Form extends object>(name: string, empty: Form): Form {
  const kept = keptSteps()[name]
  const form = shallowReactive({ ...empty })
  let received: Partial<Form> = {}
  if (isRecord(kept)) {
    Object.assign(form, kept.form)
    Object.assign(received, kept.given)
  }

  const save = () => storeStep(name, { form, given: received })
  function receive(data: Partial<Form>) {
    for (const key in empty) {
      if (key in data && data[key] !== received[key]) Object.assign(form, { [key]: data[key] })
    }
    received = data
    save()
  }
  usePage().channel.on(name, receive)
  watch(form, save)
  return form
}
