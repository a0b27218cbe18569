import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { ComponentResolver } from 'unplugin-vue-components'
import type { Plugin } from 'vite'

const icons = fileURLToPath(new URL('../node_modules/@phosphor-icons/core/assets', import.meta.url))

/** Returns an icon's markup without its `<svg>` element. */
export const iconMarkup = (name: string) => {
  const weight = /-(bold|fill|duotone|light|thin)$/.exec(name)?.[1] ?? 'regular'
  const svg = readFileSync(`${icons}/${weight}/${name}.svg`, 'utf8')
  return svg.replace(/^<svg[^>]*>|<\/svg>\s*$/g, '')
}

/** Returns the attributes of an icon's paths, which a phone renders faster than markup. */
const paths = (name: string) =>
  [...iconMarkup(name).matchAll(/<path([^>]*?)\/?>/g)].map(([, given = '']) =>
    Object.fromEntries([...given.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, value]) => [key, value])),
  )

/**
 * Resolves tags such as `<i-caret-left-bold />` to icons, sized by the text around them. Only icons in use are
 * bundled.
 */
export const iconResolver: ComponentResolver = {
  type: 'component',
  resolve: (name) => {
    if (!/^I[A-Z]/.test(name)) return
    const file = name.slice(1).replace(/[A-Z]/g, (letter, at) => (at ? '-' : '') + letter.toLowerCase())
    return { name: 'default', from: `icon:${file}` }
  },
}

export const iconPlugin = (): Plugin => ({
  name: 'icons',
  resolveId: (id) => (id.startsWith('icon:') ? `\0${id}` : undefined),
  load(id) {
    if (!id.startsWith('\0icon:')) return
    const drawn = JSON.stringify(paths(id.slice('\0icon:'.length)))
    return `import { h } from 'vue'
const props = { class: 'icon', viewBox: '0 0 256 256', fill: 'currentColor', 'aria-hidden': 'true' }
const paths = ${drawn}
export default ({ 'aria-label': name }) =>
  h('svg', name ? { ...props, 'aria-hidden': undefined, role: 'img', 'aria-label': name } : props, paths.map((path) => h('path', path)))`
  },
})
