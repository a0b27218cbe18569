import { brandsFrom } from '@/model/brand'
import { colourOf } from '@/model/choices'
import { allAt, get, read, type How } from '@/utils/call'

/** All brands of the catalogue, under their initial letters. */
export const catalogueBrands = (how?: How) => read(brandsFrom, get('car/pinpaiList', undefined, how))

export const exteriorColours = (carxing_id: string) => allAt(colourOf, 'car/getColor', { carxing_id })
export const interiorColours = (carxing_id: string) => allAt(colourOf, 'car/getInteriorColor', { carxing_id })
