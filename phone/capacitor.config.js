// What Capacitor makes the native projects of; `build.mjs` gives it the application's id.
module.exports = {
  appId: process.env.PHONE_APP_ID,
  appName: '沐弗车商',
  webDir: 'dist/web',
  android: { path: 'dist/android' },
  ios: { path: 'dist/ios' },
  plugins: {
    // The app takes the first picture away itself, once there is something to see.
    SplashScreen: { launchShowDuration: 5000 },
    // Dark signs on the light app: a phone in dark mode would write white on white.
    SystemBars: { style: 'LIGHT' },
  },
}
