// Settings of the native projects. `build.mjs` sets the application id.
module.exports = {
  appId: process.env.PHONE_APP_ID,
  appName: '沐弗车商',
  webDir: 'dist/web',
  android: { path: 'dist/android' },
  ios: { path: 'dist/ios' },
  plugins: {
    // The app hides the splash screen itself, once a page is visible.
    SplashScreen: { launchShowDuration: 5000 },
    // Dark icons in the status bar: in dark mode, a phone would draw white ones on the light app.
    SystemBars: { style: 'LIGHT' },
  },
}
