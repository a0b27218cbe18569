import { colourOf } from '@/model/choices'
import { allAt } from '@/utils/call'

export const exteriorColours = (carxing_id: string) => allAt(colourOf, 'car/getColor', { carxing_id })
export const interiorColours = (carxing_id: string) => allAt(colourOf, 'car/getInteriorColor', { carxing_id })
