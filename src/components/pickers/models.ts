import { activityModels } from '@/calls/activity'
import { newModels } from '@/calls/car'
import { usedModels } from '@/calls/usedcar'
import type { CarModel } from '@/model/carChoice'
import { emitEvent } from '@/runtime/bus'

/** New cars are listed by year and with their offers; used ones plainly. */
const catalogues = {
  new: { models: newModels, byYear: true },
  activity: { models: activityModels, byYear: true },
  used: { models: usedModels, byYear: false },
}

interface Mode {
  of: keyof typeof catalogues
  /** Gives the model to the form that asked for one. */
  answer: (model: CarModel) => void
  /** A model that the catalogue lacks may be typed: the list ends with a button for it. */
  typed?: boolean
}

const chosen = (model: CarModel) => emitEvent('chooseCarInfo', model)

/** Forms that ask for something else than most, which take one of the new models. */
const modes: Record<string, Mode> = {
  releaseUsedcar: { of: 'used', answer: chosen },
  orderFormOld: { of: 'used', answer: (model) => emitEvent('orderFormOld', model) },
  singleForm: { of: 'used', answer: ({ id }) => emitEvent('singleForm', { chexing_id: id }), typed: true },
  actCarxing: { of: 'activity', answer: chosen },
  orderFormNew: { of: 'new', answer: (model) => emitEvent('orderFormNew', model) },
}

/** How a form wants its model chosen. */
export function modeOf(form = '') {
  const { of, ...mode } = (Object.hasOwn(modes, form) && modes[form]) || { of: 'new' as const, answer: chosen }
  return { ...catalogues[of], ...mode }
}
