import type { World } from './world'

const svg = (width: number, height: number, inside: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="sans-serif">${inside}</svg>`

const storefront = (name: string) =>
  svg(
    540,
    360,
    `<path fill="#dfe8f1" d="M0 0h540v360H0z"/><path fill="#c5ccd4" d="M0 300h540v60H0z"/>
<path fill="#fff" d="M40 90h460v210H40z"/><path fill="#1b89ee" d="M40 60h460v64H40z"/>
<text x="270" y="102" fill="#fff" font-size="28" font-weight="600" text-anchor="middle">${name}</text>
<path fill="#b9d4ec" d="M64 148h120v152H64zM356 148h120v152H356z"/><path fill="#8fb6d9" d="M208 148h60v152h-60zM272 148h60v152h-60z"/>`,
  )

const licence = (company: string, code: string) =>
  svg(
    540,
    360,
    `<path fill="#fdfaf1" d="M0 0h540v360H0z"/><path fill="none" stroke="#c9a54b" stroke-width="6" d="M16 16h508v328H16z"/>
<text x="270" y="92" fill="#333" font-size="40" font-weight="600" text-anchor="middle">营业执照</text>
<g fill="#555" font-size="20"><text x="56" y="168">名称：${company}</text><text x="56" y="208">代码：${code}</text>
<text x="56" y="248">类型：有限责任公司</text></g><circle cx="430" cy="270" r="44" fill="none" stroke="#da2828" stroke-width="4"/>
<text x="430" y="277" fill="#da2828" font-size="20" text-anchor="middle">样例</text>`,
  )

/** Draws the licence and the storefront of every store that has submitted company papers. */
export function storePictures(world: World) {
  for (const store of world.stores) {
    if (!store.cp_shehui_number) continue
    const keep = (kind: string, content: string) => {
      const path = `stores/${store.id}-${kind}.svg`
      world.uploads.set(path, { type: 'image/svg+xml', content })
      return `/uploads/${path}`
    }
    store.cp_zhizhao_image = keep('licence', licence(store.cp_fullname, store.cp_shehui_number))
    store.cp_menmian_image = store.collect_zhenmen_image = keep('front', storefront(store.name))
  }
}
