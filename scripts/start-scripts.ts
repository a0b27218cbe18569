import type { Plugin } from 'vite'

/**
 * Loads the modules of the start as scripts instead of preloading them. Safari never retries a failed preload, and no
 * code of the app runs early enough to do so (`src/main.ts`).
 */
export const startScripts = (): Plugin => ({
  name: 'start-scripts',
  transformIndexHtml: {
    order: 'post',
    handler: (page) =>
      page.replace(/<link rel="modulepreload"(.*?) href=(.*?)>/g, '<script type="module"$1 src=$2></script>'),
  },
})
