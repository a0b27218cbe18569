import { colourOf, salesAreas } from '@/model/choices'
import { allAt, get, read } from '@/utils/call'

export const bodyColours = () => allAt(colourOf, 'usedcar/color')
export const usedCarAreas = () => read(salesAreas, get('usedcar/searchAreaList'))
