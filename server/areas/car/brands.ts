export interface Brand {
  id: number
  name: string
  logo_image: string
}

/** Letter, file of the mark, name. */
const names: Record<string, Record<string, string>> = {
  A: { anye: '岸野' },
  B: { beiling: '北岭', baiqiao: '白桥' },
  C: { chengtu: '澄途', chenmu: '辰牧' },
  D: { duchuan: '渡川' },
  F: { fengyuan: '枫原' },
  G: { guyu: '谷屿' },
  H: { heyue: '禾越', haiyan: '海砚' },
  J: { jiazhou: '嘉舟', jinghu: '镜湖' },
  K: { kuoyue: '阔岳' },
  L: { langting: '朗汀', luchuan: '麓川' },
  M: { mingxi: '明溪' },
  N: { nanyu: '南屿' },
  P: { pingzhou: '平洲' },
  Q: { qingyan: '青砚' },
  R: { runchuan: '润川' },
  S: { suguang: '溯光', songye: '松野' },
  T: { tingyue: '庭岳' },
  W: { wangyuan: '望原' },
  X: { xixing: '曦行' },
  Y: { yuanqiao: '原峤', yunting: '云汀' },
  Z: { zhouchen: '舟辰' },
}

let id = 100
/** All brands under their initial letter, as the app's brand index shows them. */
export const brands: Record<string, Brand[]> = Object.fromEntries(
  Object.entries(names).map(([letter, list]) => [
    letter,
    Object.entries(list).map(([mark, name]) => ({ id: ++id, name, logo_image: `/static/sample/brands/${mark}.png` })),
  ]),
)

export function brandsNamed(...wanted: string[]): Record<string, Brand[]> {
  const groups = Object.entries(brands).map(
    ([letter, list]) => [letter, list.filter(({ name }) => wanted.includes(name))] as const,
  )
  return Object.fromEntries(groups.filter(([, list]) => list.length))
}
