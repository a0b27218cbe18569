import { rowsLike } from '@/model/rows'
import { blankCategory } from '@/model/settings'
import { get, readAnyway } from '@/utils/call'

export const schoolCategories = () =>
  readAnyway((sent) => (Array.isArray(sent) ? rowsLike(blankCategory, sent) : undefined), get('carSchool/categoryList'))
