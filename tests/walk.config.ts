import config from '../playwright.config'

/** Long walks through the whole app, for changes to its engines: `npm run walk`. */
export default {
  ...config,
  testDir: '.',
  testMatch: '**/*.walk.ts',
  globalSetup: './helpers/setup.ts',
  reporter: 'list',
}
