import { brandsFrom } from '@/model/brand'
import { colourOf, salesAreas } from '@/model/choices'
import { allAt, get, read } from '@/utils/call'

/** The brands of the used cars on offer. */
export const usedCarBrands = () => read(brandsFrom, get('usedcar/getBrandList'))

export const bodyColours = () => allAt(colourOf, 'usedcar/color')
export const usedCarAreas = () => read(salesAreas, get('usedcar/searchAreaList'))
