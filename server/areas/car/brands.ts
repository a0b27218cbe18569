export interface Brand {
  id: number
  name: string
  logo_image: string
}

/** Names by initial letter and logo file. */
const names: Record<string, Record<string, string>> = {
  A: { anye: '岸野', anque: '安阙' },
  B: { beiling: '北岭', baiqiao: '白桥', biwan: '碧湾' },
  C: { chengtu: '澄途', chenmu: '辰牧', cangyu: '苍屿' },
  D: { duchuan: '渡川', dongli: '东篱', daishan: '黛山' },
  E: { echuan: '峨川' },
  F: { fengyuan: '枫原', fuluan: '浮峦' },
  G: { guyu: '谷屿', guizhao: '桂棹', guangmo: '广陌' },
  H: { heyue: '禾越', haiyan: '海砚', heting: '鹤汀' },
  J: { jiazhou: '嘉舟', jinghu: '镜湖', jiyuan: '霁原' },
  K: { kuoyue: '阔岳', kuangyuan: '旷原' },
  L: { langting: '朗汀', luchuan: '麓川', lanxu: '岚序', luyuan: '鹿原' },
  M: { mingxi: '明溪', muye: '沐野', modu: '墨渡' },
  N: { nanyu: '南屿', nuanchuan: '暖川' },
  O: { ouzhu: '鸥渚' },
  P: { pingzhou: '平洲', pengan: '蓬岸' },
  Q: { qingyan: '青砚', qiyue: '栖岳', qulan: '曲岚' },
  R: { runchuan: '润川', ruomu: '若木' },
  S: { suguang: '溯光', songye: '松野', shuoling: '朔岭', suchuan: '素川' },
  T: { tingyue: '庭岳', tangpu: '棠浦', tuoan: '拓岸' },
  W: { wangyuan: '望原', wuan: '梧岸' },
  X: { xixing: '曦行', xiyuan: '汐原', xingdu: '星渡' },
  Y: { yuanqiao: '原峤', yunting: '云汀', yuanxiu: '远岫' },
  Z: { zhouchen: '舟辰', zhilin: '知林', zhuli: '竹里' },
  '#': { other: '其他品牌' },
}

const groups = Object.entries(names).map(([letter, list], index): [string, Brand[]] => [
  letter,
  Object.entries(list).map(([mark, name], i) => ({
    id: 101 + index * 5 + i,
    name,
    logo_image: `/static/sample/brands/${mark}.png`,
  })),
])

/** Id of the brand for cars that aren't in the catalogue. Its only model lets the user type a name. */
export const OTHER = groups.at(-1)?.[1][0]?.id ?? 0

export const brands = groups.flatMap(([, list]) => list).filter(({ id }) => id !== OTHER)

/** Brands by initial letter, optionally only those with the given ids. */
export function brandIndex(wanted?: Iterable<number>): Record<string, Brand[]> {
  const ids = wanted && new Set(wanted)
  const chosen = groups.map(([letter, list]) => [letter, list.filter(({ id }) => !ids || ids.has(id))] as const)
  return Object.fromEntries(chosen.filter(([, list]) => list.length))
}
