export interface Brand {
  id: number
  name: string
  logo_image: string
  /** Chosen from the start, where an index lets the user choose. */
  checked?: boolean
}

/** Brands as the server lists them, under their initial letters. */
export type BrandsByLetter = Record<string, Brand[]>

export interface LetterGroup {
  letter: string
  data: Brand[]
}

export const letterGroups = (brands: BrandsByLetter): LetterGroup[] =>
  Object.entries(brands).map(([letter, data]) => ({ letter, data }))
