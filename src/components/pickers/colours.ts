import { exteriorColours, interiorColours } from '@/calls/car'
import type { Colour } from '@/model/choices'
import { emitEvent } from '@/runtime/bus'

/** Differences between choosing exterior and interior colours. */
export const sides = {
  exterior: {
    colours: exteriorColours,
    typed: '/pages/common/select-custom-car-exterior/select-custom-car-exterior',
    placeholder: '请输入自定义外观',
    event: 'chooseCarExterior',
    oldCar: 'emitOrderFormOldCar',
  },
  interior: {
    colours: interiorColours,
    typed: '/pages/common/select-custom-car-interiors-style/select-custom-car-interiors-style',
    placeholder: '请输入自定义内饰',
    event: 'chooseCarInteriorsStyle',
    oldCar: 'emitOrderFormOldCarInterors',
  },
} as const

export type Side = keyof typeof sides

/** `source` for the old car of a trade-in, whose form needs the colours of two cars. */
export const OLD_CAR = 'order_form_old_car'

/** Whether the form accepts a custom colour. Other forms offer 不限 instead. */
export const allowsCustomColour = (source = '') =>
  ['collect-single-form', 'collect-single-edit', 'can_input', OLD_CAR].includes(source)

export function chooseColour(side: Side, source: string | undefined, colour: Colour) {
  const { event, oldCar } = sides[side]
  emitEvent(source === OLD_CAR ? oldCar : event, { ...colour })
}
