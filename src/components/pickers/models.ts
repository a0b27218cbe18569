import { activityModels } from '@/calls/activity'
import { newModels } from '@/calls/car'
import { usedModels } from '@/calls/usedcar'
import type { CarModel } from '@/model/carChoice'
import { emitEvent } from '@/runtime/bus'

/** New cars are grouped by year and show the number of offers. */
const catalogues = {
  new: { models: newModels, byYear: true },
  activity: { models: activityModels, byYear: true },
  used: { models: usedModels, byYear: false },
}

interface Mode {
  of: keyof typeof catalogues
  /** Passes the model to the form that has asked for it. */
  answer: (model: CarModel) => void
  /** Allows a custom model: the list ends with a button to enter it. */
  typed?: boolean
}

const chosen = (model: CarModel) => emitEvent('chooseCarInfo', model)

/** Exceptions by form. All other forms need a new car. */
const modes: Record<string, Mode> = {
  releaseUsedcar: { of: 'used', answer: chosen },
  orderFormOld: { of: 'used', answer: (model) => emitEvent('orderFormOld', model) },
  singleForm: { of: 'used', answer: ({ id }) => emitEvent('singleForm', { chexing_id: id }), typed: true },
  actCarxing: { of: 'activity', answer: chosen },
  orderFormNew: { of: 'new', answer: (model) => emitEvent('orderFormNew', model) },
}

/** Returns how to choose a model for a form. */
export function modeOf(form = '') {
  const { of, ...mode } = (Object.hasOwn(modes, form) && modes[form]) || { of: 'new' as const, answer: chosen }
  return { ...catalogues[of], ...mode }
}
