import type { Plugin } from 'vite'

/** Moves vant's icon font out of its style sheet, so that it loads only when such an icon is shown. */
export const controlFont = (): Plugin => ({
  name: 'control-font',
  apply: 'build',
  enforce: 'pre',
  transform(code, id) {
    if (!id.endsWith('/vant/es/icon/index.css')) return
    // Removes the second URL, on a third-party server: it is for browsers that the app doesn't support.
    const own = code.replace(/,\s*url\(["']?\/\/[^)]*\)\s*format\([^)]*\)/, '')
    return own.replace(/data:font\/woff2[^)]*?base64,([^)"']+)/, (_, font: string) => {
      const file = this.emitFile({ type: 'asset', name: 'controls.woff2', source: Buffer.from(font, 'base64') })
      return `__VITE_ASSET__${file}__`
    })
  },
})
