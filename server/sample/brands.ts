export interface Brand {
  id: number
  name: string
  logo_image: string
}

const names: Record<string, string[]> = {
  A: ['岸野'],
  B: ['北岭', '白桥'],
  C: ['澄途', '辰牧'],
  D: ['渡川'],
  F: ['枫原'],
  G: ['谷屿'],
  H: ['禾越', '海砚'],
  J: ['嘉舟', '镜湖'],
  K: ['开岳'],
  L: ['朗汀', '麓川'],
  M: ['明溪'],
  N: ['南屿'],
  P: ['平洲'],
  Q: ['青砚'],
  R: ['润川'],
  S: ['溯光', '松野'],
  T: ['庭岳'],
  W: ['望原'],
  X: ['曦行'],
  Y: ['原峤', '云汀'],
  Z: ['舟辰'],
}

let id = 100
/** All brands under their initial letter, as the app's brand index shows them. */
export const brands: Record<string, Brand[]> = Object.fromEntries(
  Object.entries(names).map(([letter, list]) => [letter, list.map((name) => ({ id: ++id, name, logo_image: '' }))]),
)

export function brandsNamed(...wanted: string[]): Record<string, Brand[]> {
  const groups = Object.entries(brands).map(
    ([letter, list]) => [letter, list.filter(({ name }) => wanted.includes(name))] as const,
  )
  return Object.fromEntries(groups.filter(([, list]) => list.length))
}
