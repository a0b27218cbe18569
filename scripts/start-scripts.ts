import type { Plugin } from 'vite'

/**
 * Whatever the start needs comes as a script. Safari never asks again for a preloaded module that got lost, and before
 * the start no code of ours could do it (`src/main.ts`).
 */
export const startScripts = (): Plugin => ({
  name: 'start-scripts',
  transformIndexHtml: {
    order: 'post',
    handler: (page) =>
      page.replace(/<link rel="modulepreload"(.*?) href=(.*?)>/g, '<script type="module"$1 src=$2></script>'),
  },
})
