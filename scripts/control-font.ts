import type { Plugin } from 'vite'

/** The controls carry their icon font inside a style sheet. On its own it loads only where such an icon is drawn. */
export const controlFont = (): Plugin => ({
  name: 'control-font',
  apply: 'build',
  enforce: 'pre',
  transform(code, id) {
    if (!id.endsWith('/vant/es/icon/index.css')) return
    // Its second address, at a stranger's server, is for browsers older than the app runs in.
    const own = code.replace(/,\s*url\(["']?\/\/[^)]*\)\s*format\([^)]*\)/, '')
    return own.replace(/data:font\/woff2[^)]*?base64,([^)"']+)/, (_, font: string) => {
      const file = this.emitFile({ type: 'asset', name: 'controls.woff2', source: Buffer.from(font, 'base64') })
      return `__VITE_ASSET__${file}__`
    })
  },
})
