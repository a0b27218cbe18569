import { provinceOf } from '@/model/choices'
import { allAt } from '@/utils/call'

/** All provinces, or those of one region. */
export const provinces = (bigAreaID?: number | string) =>
  allAt(provinceOf, 'index/getProvince', bigAreaID === undefined ? {} : { bigAreaID })
