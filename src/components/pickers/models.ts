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
  /** The list ends with the way to a model that it lacks. */
  typed?: boolean
}

const chosen = (model: CarModel) => emitEvent('chooseCarInfo', model)

/** The forms that need a model of the catalogue; the others take one that is typed by hand, too. */
const modes: Record<string, Mode> = {
  releaseUsedcar: { of: 'used', answer: chosen },
  recommendForm: { of: 'new', answer: chosen },
  orderFormOld: { of: 'used', answer: (model) => emitEvent('orderFormOld', model) },
  singleForm: { of: 'used', answer: ({ id }) => emitEvent('singleForm', { chexing_id: id }), typed: true },
  actCarxing: { of: 'activity', answer: chosen },
  orderFormNew: { of: 'new', answer: (model) => emitEvent('orderFormNew', model) },
}

export const takesCustom = (form = '') => !Object.hasOwn(modes, form)
export const NO_CUSTOM = '此处不支持自定义车型，请重新选择'

/** How a form wants its model chosen; most take one of the new ones. */
export function modeOf(form = '') {
  const { of, ...mode } = (!takesCustom(form) && modes[form]) || { of: 'new' as const, answer: chosen }
  return { ...catalogues[of], ...mode }
}
