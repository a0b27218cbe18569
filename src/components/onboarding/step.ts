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

/** A phone without room forgets the steps, and nothing more. */
function keep(key: string, text: string) {
  try {
    sessionStorage.setItem(key, text)
  } catch {
    sessionStorage.removeItem(key)
  }
}

const keepStep = (name: string, step: object) => keep(KEY, JSON.stringify({ ...keptSteps(), [name]: step }))

/** Once everything is handed in. */
export const forgetSteps = () => sessionStorage.removeItem(KEY)

/** After signing in again the same person goes on here; the next one on this phone must not find what was typed. */
export function keepStepsOf(phone: string) {
  if (sessionStorage.getItem(OWNER) !== phone) forgetSteps()
  keep(OWNER, phone)
}

/**
 * The form of one step among several pages. Who goes back and comes forward again finds it as it was, also when the
 * phone has dropped the app behind its camera. The page before hands its data over on the channel of the same name: what
 * is new in them counts, the rest stays as it was typed here.
 */
export function useStep<Form extends object>(name: string, empty: Form): Form {
  const kept = keptSteps()[name]
  const form = shallowReactive({ ...empty })
  let given: Partial<Form> = {}
  if (isRecord(kept)) {
    Object.assign(form, kept.form)
    Object.assign(given, kept.given)
  }

  const keepIt = () => keepStep(name, { form, given })
  function take(handed: Partial<Form>) {
    for (const key in empty) {
      if (key in handed && handed[key] !== given[key]) Object.assign(form, { [key]: handed[key] })
    }
    given = handed
    keepIt()
  }
  usePage().channel.on(name, take)
  watch(form, keepIt)
  return form
}
