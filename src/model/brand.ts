import { isRecord } from '@/utils/record'
import { rowsLike } from './rows'

export interface Brand {
  id: number
  name: string
  logo_image: string
  /** Chosen from the start, where an index lets the user choose. */
  checked?: boolean
}

const blankBrand: Brand = { id: 0, name: '', logo_image: '' }

/** Brands as the server lists them, under their initial letters. */
export type BrandsByLetter = Record<string, Brand[]>

export interface LetterGroup {
  letter: string
  data: Brand[]
}

export const letterGroups = (brands: unknown): LetterGroup[] =>
  Object.entries(isRecord(brands) ? brands : {}).map(([letter, data]) => ({ letter, data: rowsLike(blankBrand, data) }))
