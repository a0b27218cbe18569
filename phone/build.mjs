// Generates the projects for Android Studio and Xcode, with the app inside: `npm run phone`.
import { spawnSync } from 'node:child_process'
import { cpSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { installPackages, root } from '../scripts/setup.mjs'

process.chdir(root)
installPackages()
installPackages('phone')

const { loadEnv } = await import('vite')
const { tsImport } = await import('tsx/esm/api')
const { Resvg } = await import('@resvg/resvg-js')

const settings = { ...loadEnv('production', root, ['VITE_', 'PHONE_']) }
const { VITE_API_SERVER = '', VITE_APP_SCHEME = 'mvrshopapp', PHONE_APP_ID = '' } = settings

const invalidSettings = [
  // The app runs on a secure origin, from which phones block plain HTTP.
  !/^https:\/\/\w/.test(VITE_API_SERVER) && 'VITE_API_SERVER：后端地址，以 https:// 开头',
  !/^[a-z]\w*(\.[a-z]\w*)+$/i.test(PHONE_APP_ID) && 'PHONE_APP_ID：应用标识，例如 com.example.dealer',
].filter(Boolean)
if (invalidSettings.length > 0) {
  console.error(`请先设置：\n${invalidSettings.map((line) => `  ${line}`).join('\n')}`)
  process.exit(1)
}
/** Customers load these pictures outside the app, so they need a public URL. */
const pictures = ['LOGO_URL', 'SELL_CAR_PICTURE', 'ACTIVITY_COVER', 'ACTIVITY_DETAIL', 'ACTIVITY_PICTURE']
  .map((name) => `VITE_${name}`)
  .filter((name) => !settings[name])
if (pictures.length > 0) console.warn(`客户看不到这些图片，请设置其地址：${pictures.join('、')}`)

process.chdir('phone')
const { BRIDGE, built } = await tsImport('../scripts/build.ts', import.meta.url)
const app = await built('index.html', BRIDGE)
rmSync('dist', { recursive: true, force: true })
// A web view reads its files from the phone, so the compressed copies are of no use.
cpSync(app.folder, 'dist/web', { recursive: true, filter: (file) => !file.endsWith('.gz') })
await app.remove()

function replaceIn(file, replacements) {
  let text = readFileSync(file, 'utf8')
  for (const [from, to] of replacements) {
    if (!text.includes(from)) throw new Error(`${file} has no ${from}`)
    text = text.replaceAll(from, () => to)
  }
  writeFileSync(file, text)
}

const { version } = JSON.parse(readFileSync('../package.json', 'utf8'))
/** Build number: 2.5.6 becomes 20506, so that it grows with each version. */
const number = version.split('.').reduce((sum, part) => sum * 100 + Number(part), 0)
const BLUE = /--blue:\s*([^;]+);/.exec(readFileSync('../src/app/look.css', 'utf8'))[1]

const permissions = [
  'ACCESS_NETWORK_STATE',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'CAMERA',
  'READ_CONTACTS',
  'RECORD_AUDIO',
  'MODIFY_AUDIO_SETTINGS',
]
/** Without these intents, Android hides the camera app from this one. */
const cameraIntents = ['IMAGE_CAPTURE', 'VIDEO_CAPTURE']

const reasons = {
  NSCameraUsageDescription: '用于扫描二维码，拍摄车辆、证件和聊天照片',
  NSPhotoLibraryUsageDescription: '用于选择车辆、证件和聊天照片',
  NSPhotoLibraryAddUsageDescription: '用于保存海报、视频和二维码',
  NSMicrophoneUsageDescription: '用于发送语音消息',
  NSContactsUsageDescription: '用于从通讯录添加客户',
  NSLocationWhenInUseUsageDescription: '用于填写门店和车辆所在地',
}

const platforms = {
  android() {
    const project = 'dist/android/app/'
    const permissionTags = permissions.map(
      (name) => `    <uses-permission android:name="android.permission.${name}" />\n`,
    )
    const intentTags = cameraIntents.map(
      (name) => `        <intent><action android:name="android.media.action.${name}" /></intent>\n`,
    )
    replaceIn(`${project}src/main/AndroidManifest.xml`, [
      // Account and customer data stay on this phone.
      ['allowBackup="true"', 'allowBackup="false"'],
      // All pages are designed for portrait.
      ['android:launchMode=', 'android:screenOrientation="portrait"\n            android:launchMode='],
      [
        '\n        </activity>',
        `
            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="${VITE_APP_SCHEME}" />
            </intent-filter>
        </activity>`,
      ],
      [
        '</manifest>',
        `${permissionTags.join('')}    <uses-feature android:name="android.hardware.camera" android:required="false" />
    <queries>
${intentTags.join('')}    </queries>
</manifest>`,
      ],
    ])
    // The app has no dark mode, so its status bar must stay light.
    replaceIn(`${project}src/main/res/values/styles.xml`, [['AppCompat.DayNight', 'AppCompat.Light']])
    replaceIn(`${project}src/main/res/values/ic_launcher_background.xml`, [['#FFFFFF', BLUE]])
    replaceIn(`${project}build.gradle`, [
      ['versionCode 1', `versionCode ${number}`],
      ['versionName "1.0"', `versionName "${version}"`],
    ])
  },
  ios() {
    const reasonTags = Object.entries(reasons).map(([key, why]) => `\t<key>${key}</key>\n\t<string>${why}</string>\n`)
    replaceIn('dist/ios/App/App/Info.plist', [
      ['<string>en</string>', '<string>zh-Hans</string>'],
      ...['LandscapeLeft', 'LandscapeRight', 'PortraitUpsideDown'].map((orientation) => [
        `\t\t<string>UIInterfaceOrientation${orientation}</string>\n`,
        '',
      ]),
      [
        '</dict>\n</plist>',
        `${reasonTags.join('')}\t<key>UIRequiresFullScreen</key>
\t<true/>
\t<key>CFBundleURLTypes</key>
\t<array><dict><key>CFBundleURLSchemes</key><array><string>${VITE_APP_SCHEME}</string></array></dict></array>
</dict>\n</plist>`,
      ],
    ])
    replaceIn('dist/ios/App/App.xcodeproj/project.pbxproj', [
      ['developmentRegion = en', 'developmentRegion = "zh-Hans"'],
      ['CURRENT_PROJECT_VERSION = 1;', `CURRENT_PROJECT_VERSION = ${number};`],
      ['MARKETING_VERSION = 1.0;', `MARKETING_VERSION = ${version};`],
    ])
  },
}

const logo = readFileSync('../public/static/logo.png').toString('base64')

/** Replaces all pictures of the new project by the logo, each in its size: icons on blue, splash screens on white. */
function drawPictures(folder) {
  for (const name of readdirSync(folder, { recursive: true }).filter((name) => /(?<!public.*)\.png$/.test(name))) {
    const file = join(folder, name)
    const old = readFileSync(file)
    const [width, height] = [old.readUInt32BE(16), old.readUInt32BE(20)]
    const isSplash = /splash/.test(name)
    const size = Math.min(width, height) * (isSplash ? 0.25 : /foreground/.test(name) ? 0.6 : 1)
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
      <image href="data:image/png;base64,${logo}" width="${size}" height="${size}" x="${(width - size) / 2}" y="${(height - size) / 2}"/>
    </svg>`
    writeFileSync(file, new Resvg(svg, { background: isSplash ? 'white' : BLUE }).render().asPng())
  }
}

/** Capacitor's command needs a newer Node than the rest of the project. If it is missing, npm provides one. */
const isNewEnough = Number(process.versions.node.split('.')[0]) >= 22
const [command, ...commandArgs] = isNewEnough ? [process.execPath] : ['npx', '-y', '-p', 'node@22', '--', 'node']

for (const [platform, configure] of Object.entries(platforms)) {
  const { status, stdout } = spawnSync(
    command,
    [...commandArgs, 'node_modules/@capacitor/cli/bin/capacitor', 'add', platform],
    {
      env: { ...process.env, PHONE_APP_ID },
      stdio: ['ignore', 'pipe', 'inherit'],
      shell: process.platform === 'win32',
      encoding: 'utf8',
    },
  )
  if (status !== 0) {
    console.error(`${stdout}\n${platform} 项目没有生成。`)
    process.exit(1)
  }
  configure()
  drawPictures(`dist/${platform}`)
}
console.log(`
Android Studio   phone/dist/android
Xcode            phone/dist/ios/App
`)
