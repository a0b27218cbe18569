import { rowsLike } from '@/model/rows'
import { blankCategory } from '@/model/settings'
import { readAnyway } from '@/utils/call'

export const schoolCategories = () =>
  readAnyway((sent) => (Array.isArray(sent) ? rowsLike(blankCategory, sent) : undefined), 'carSchool/categoryList')
