import { isRecord } from '@/utils/record'
import { rowsLike } from './rows'

export interface Brand {
  id: number
  name: string
  logo_image: string
  /** Preselected, in indexes with a selection. */
  checked?: boolean
}

const blankBrand: Brand = { id: 0, name: '', logo_image: '' }

export type BrandsByLetter = Record<string, Brand[]>

export interface LetterGroup {
  letter: string
  data: Brand[]
}

export const brandsFrom = (sent: unknown): BrandsByLetter =>
  Object.fromEntries(
    Object.entries(isRecord(sent) ? sent : {}).map(([letter, brands]) => [letter, rowsLike(blankBrand, brands)]),
  )

export const letterGroups = (brands: BrandsByLetter): LetterGroup[] =>
  Object.entries(brands).map(([letter, data]) => ({ letter, data }))

export const blankHotBrand = { brand: { id: 0, name: '', logo_image: '' } }

export type HotBrand = typeof blankHotBrand
