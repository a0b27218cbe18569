import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { afterStart, area, shared } from './scripts/chunks.ts'
import { controlStyles, ownComponentResolver, writeTypes } from './scripts/components.mjs'
import { controlFont } from './scripts/control-font.ts'
import { iconPlugin, iconResolver } from './scripts/icons.ts'
import { lineHeight } from './scripts/line-height.ts'
import { contentPolicy } from './scripts/policy.ts'
import { rpx } from './scripts/rpx.ts'
import { startScripts } from './scripts/start-scripts.ts'

// Keeps the host that the browser has used, as the back end builds the URLs of its files from it.
const backEnd = { target: process.env.BACK_END ?? 'http://localhost:8787', changeOrigin: false }

writeTypes()

export default defineConfig({
  plugins: [
    vue(),
    iconPlugin(),
    controlFont(),
    contentPolicy(),
    startScripts(),
    components({
      dirs: [],
      dts: false,
      // Unit tests run without style sheets, which Node can't load.
      resolvers: [ownComponentResolver, iconResolver, VantResolver({ importStyle: !process.env.VITEST })],
    }),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  optimizeDeps: { include: ['vant/es', ...controlStyles] },
  css: { postcss: { plugins: [rpx(), lineHeight()] } },
  server: {
    proxy: {
      '/apishop': backEnd,
      '/index/index': backEnd,
      '/uploads': backEnd,
      '/world/paid': backEnd,
      '/wss': { ...backEnd, ws: true },
    },
  },
  build: {
    // The oldest browsers in the README. `app/older-phones.ts` adds what the build can't.
    target: ['chrome98', 'safari15.4'],
    rolldownOptions: {
      output: {
        codeSplitting: {
          // Each group includes its dependencies that no earlier group has, so a page never loads the code of another
          // area.
          groups: [
            // Everything that each start needs.
            { name: 'app', tags: ['$initial'], priority: 5 },
            // The popups over the tabs load right afterwards, without the pages of the tabs.
            { name: 'windows', test: /\/src\/pages\/main\/subNVue\//, priority: 4 },
            // All that a signed-out user needs.
            { name: 'entrance', test: /\/src\/pages\/main\/(JLogin|guide)\//, priority: 3 },
            { name: 'tabs', test: /\/src\/pages\/main\//, priority: 2 },
            { debugName: 'after start', name: afterStart, priority: 2 },
            { debugName: 'shared', name: shared, priority: 1 },
            { debugName: 'area', name: area },
          ],
        },
      },
    },
  },
  test: {
    include: ['{src,server,scripts}/**/*.test.ts'],
    environment: 'happy-dom',
    // A process for each file would need a fifth more CPU time.
    pool: 'threads',
    setupFiles: 'scripts/test-timeout.ts',
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
})
