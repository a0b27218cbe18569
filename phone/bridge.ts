// Entry of the native app: gives it the phone's functions, which a web view lacks. Plug-ins for WeChat, payment or
// push belong here and nowhere else.
import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Clipboard } from '@capacitor/clipboard'
import { Capacitor, CapacitorHttp } from '@capacitor/core'
import { Geolocation } from '@capacitor/geolocation'
import { Haptics, ImpactStyle } from '@capacitor/haptics'
import { Keyboard } from '@capacitor/keyboard'
import { LocalNotifications } from '@capacitor/local-notifications'
import { Preferences } from '@capacitor/preferences'
import { SplashScreen } from '@capacitor/splash-screen'
import { Contacts } from '@capacitor-community/contacts'
import { Media } from '@capacitor-community/media'
import { TextToSpeech } from '@capacitor-community/text-to-speech'
import { AppShortcuts } from '@capawesome/capacitor-app-shortcuts'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import type {
  Choice,
  chooseImage,
  chooseVideo,
  Contact,
  Notice,
  OtherApp,
  Place,
  ServerRequest,
  Shortcut,
  Upload,
} from '../src/runtime/device'
import { toChinaGrid } from '../src/runtime/device/china-grid'
import { addressOf } from '../src/runtime/device/cities'
import { emitPhoneEvent } from '../src/runtime/device/events'
import { readFile } from '../src/runtime/device/local-files'

const isAndroid = Capacitor.getPlatform() === 'android'
/** Imported on demand: the app's modules read `window.phone` as they load, so it must be set first. */
const ui = () => import('../src/runtime/ui')
const device = () => import('../src/runtime/device')

let link = ''
let openLink = () => {}

async function open(url: string) {
  const { completed } = await AppLauncher.openUrl({ url })
  if (!completed) throw { errMsg: 'openAddress:fail' }
}

async function saveToAlbum(path: string, save: typeof Media.savePhoto) {
  // The album downloads remote files itself: a video is too large for the bridge.
  const isRemote = /^https?:/.test(path) && !path.startsWith(location.origin)
  const name = document.title
  // Android needs an album to save to. It may exist already.
  if (isAndroid) await Media.createAlbum({ name }).catch(() => {})
  await save({
    path: isRemote ? path : await (await device()).imageToBase64(path),
    albumIdentifier: isAndroid ? `${(await Media.getAlbumsPath()).path}/${name}` : undefined,
  })
}

/** Asks for the source on Android, where a web view offers either the files or the camera, never both. */
async function sourceOf<Given extends Pick<Choice, 'sourceType'>>(choice: Given): Promise<Given> {
  if (!isAndroid || choice.sourceType?.length === 1) return choice
  const source = (['camera', 'album'] as const)[await (await ui()).showActionSheet({ items: ['拍摄', '从相册选择'] })]
  if (!source) throw { errMsg: 'choose:fail cancel' }
  return { ...choice, sourceType: [source] }
}

/**
 * For services that need an account with their provider. In a browser, the user can simulate a success; a native app
 * must fail.
 */
const notConnected = (service: string) => async () => {
  void (await ui()).showAlert(`此版本尚未接入${service}`)
  throw { errCode: -1, errMsg: 'fail' }
}

/** Timeouts in milliseconds, as in the app's own requests. */
const timeouts = { connectTimeout: 10_000, readTimeout: 10_000 }
/** The native client parses JSON responses itself. */
const textOf = (data: unknown) => (typeof data === 'string' ? data : JSON.stringify(data))
/** iOS has one timeout for both and prefers `connectTimeout`. */
const withReadTimeout = (readTimeout: number) => ({
  ...(isAndroid && { connectTimeout: timeouts.connectTimeout }),
  readTimeout,
})

let shortcuts: Shortcut[] = []

window.phone = {
  requestPayment: ({ provider }: { provider: string }) => notConnected(provider === 'alipay' ? '支付宝' : '微信支付')(),
  authorizeAlipay: notConnected('支付宝'),
  share: notConnected('微信'),
  launchMiniProgram: notConnected('微信'),
  openCustomerServiceChat: notConnected('微信'),
  login: notConnected('微信'),

  launchArguments: () => link,
  setLaunchArguments: (text: string) => void (link = text),
  installShortcuts(all: Shortcut[]) {
    shortcuts = all
    void AppShortcuts.set({ shortcuts: all.map(({ id, title }) => ({ id, title })) })
  },
  closeSplash: () => void SplashScreen.hide(),
  /** iOS lets no app quit: it restarts instead, as in a browser. */
  quit: isAndroid ? () => void App.exitApp() : undefined,

  openAddress: open,
  launchApp: ({ packageName = '', scheme = '' }: OtherApp) => open(isAndroid ? packageName : scheme),
  makePhoneCall: (number: string) => open(`tel:${number}`),
  openLocation({ latitude, longitude, name }: Place) {
    const [position, label] = [`${latitude},${longitude}`, encodeURIComponent(name)]
    return open(isAndroid ? `geo:0,0?q=${position}(${label})` : `https://maps.apple.com/?ll=${position}&q=${label}`)
  },
  openAppSettings: () =>
    void NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App }),
  openLocationSettings: () =>
    void NativeSettings.open({ optionAndroid: AndroidSettings.Location, optionIOS: IOSSettings.App }),

  setClipboard: (string: string) => Clipboard.write({ string }),
  getClipboard: async () => (await Clipboard.read()).value,
  vibrate: (duration: number) => void Haptics.vibrate({ duration }),
  haptic: () => void Haptics.impact({ style: ImpactStyle.Light }),
  speak: (text: string) => void TextToSpeech.speak({ text, lang: 'zh-CN' }).catch(() => {}),
  showNotice: ({ content: body, payload: extra }: Notice) =>
    void LocalNotifications.schedule({
      notifications: [{ id: Date.now() % 2 ** 31, title: document.title, body, extra }],
    }).catch(() => {}),

  /** The phone asks for all other permissions itself, at their first use. */
  async requestPermission(name: string) {
    let answer = 'granted'
    if (name.endsWith('CONTACTS')) answer = (await Contacts.requestPermissions()).contacts
    if (/push|NOTIFICATIONS/.test(name)) answer = (await LocalNotifications.requestPermissions()).display
    return { [{ granted: 'granted', denied: 'refusedForGood' }[answer] ?? 'refused']: [name] }
  },
  async permissionState(what: string) {
    if (!['location', 'position'].includes(what)) return 'prompt'
    return Geolocation.checkPermissions().then(
      ({ location }) => location,
      () => 'prompt',
    )
  },
  async openContacts() {
    if ((await Contacts.requestPermissions()).contacts !== 'granted') throw { errMsg: 'openContacts:fail' }
  },
  async findContacts(): Promise<Contact[]> {
    const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } })
    return contacts.map(({ name, phones = [] }) => ({
      displayName: name?.display ?? '',
      phoneNumbers: phones.map(({ number }) => ({ value: number ?? '' })),
    }))
  },
  /** Android's web view finds the position itself, also without Google's services. */
  getLocation: isAndroid
    ? undefined
    : async () => {
        const { coords } = await Geolocation.getCurrentPosition({ timeout: 10_000, maximumAge: 60_000 }).catch(
          ({ message }) => Promise.reject({ errCode: 1, errMsg: `getLocation:fail ${message}` }),
        )
        return { ...toChinaGrid(coords), address: addressOf(coords) }
      },

  async chooseImage(this: typeof chooseImage, choice: Choice = {}) {
    return this(await sourceOf(choice))
  },
  async chooseVideo(this: typeof chooseVideo, choice: Pick<Choice, 'sourceType'> = {}) {
    return this(await sourceOf(choice))
  },
  saveImageToAlbum: (path: string) => saveToAlbum(path, Media.savePhoto),
  saveVideoToAlbum: (path: string) => saveToAlbum(path, Media.saveVideo),
  /** Sends native requests, so that the server needs no CORS headers. */
  async askServer({ method, url, headers, body }: ServerRequest) {
    const { status, data } = await CapacitorHttp.request({ method, url, headers, data: body, ...timeouts })
    return { status, text: textOf(data) }
  },
  async uploadFile({ url, filePath, name, formData = {} }: Upload) {
    const file = await (await device()).imageToBase64(filePath)
    // Keep the file extension: servers can't tell audio from video by the content type alone.
    const [ending = ''] = /\.\w+$/.exec((await readFile(filePath)).name) ?? []
    const [contentType, value] = [file.slice('data:'.length, file.indexOf(';')), file.slice(file.indexOf(',') + 1)]
    const fields = Object.entries(formData).map(([key, value]) => ({ key, value: `${value}`, type: 'string' }))
    const { status, data } = await CapacitorHttp.request({
      method: 'POST',
      url,
      headers: { 'Content-Type': `multipart/form-data; boundary=${crypto.randomUUID()}` },
      dataType: 'formData',
      data: [...fields, { key: name, value, type: 'base64File', contentType, fileName: `file${ending}` }],
      ...withReadTimeout(60_000),
    })
    return { statusCode: status, data: textOf(data) }
  },
  async pictureFile(address: string) {
    if (!/^https?:/.test(address) || address.startsWith(location.origin)) return (await fetch(address)).blob()
    const { status, data, headers } = await CapacitorHttp.request({
      method: 'GET',
      url: address,
      responseType: 'blob',
      ...withReadTimeout(30_000),
    })
    if (status !== 200) throw { errMsg: 'pictureFile:fail' }
    const type = new Map(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value])).get(
      'content-type',
    )
    return (await fetch(`data:${type ?? 'image/jpeg'};base64,${data}`)).blob()
  },
  /** Returns the URL itself: the album and the browser download videos and app updates on their own. */
  downloadFile: async ({ url }: { url: string }) => ({ statusCode: 200, tempFilePath: url }),
  installApp: (address: string) =>
    /^https:/.test(address) ? open(address) : Promise.reject({ errMsg: 'installApp:fail' }),
  /** Never on iOS, where any embedded page could call the native bridge. */
  showsForeignPages: () => isAndroid,
  hasWindows: () => false,
}

/** Copies localStorage to the app's preferences and restores it: a phone low on space may clear it. */
async function keepStorage(key = 'copy') {
  if (!localStorage.getItem(key)) {
    const { value } = await Preferences.get({ key })
    Object.assign(localStorage, JSON.parse(value ?? '{}'), { [key]: 'made' })
  }
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) void Preferences.set({ key, value: JSON.stringify(localStorage) })
  })
}

// Not awaited at the top level: the app's chunks import this one and would wait for it.
void start()
async function start() {
  await keepStorage().catch(() => {})
  await App.addListener('appUrlOpen', ({ url }) => {
    link = url
    openLink()
  })
  link ||= (await App.getLaunchUrl())?.url ?? ''

  await import('../src/main')
  const { pressBack, pushPage } = await import('../src/runtime/pages')
  const { useJuser } = await import('../src/store')
  openLink = (await import('../src/app/links')).deepLinkListen

  void App.addListener('backButton', () => void (pressBack() || App.minimizeApp()))
  void Keyboard.addListener('keyboardWillShow', ({ keyboardHeight: height }) => emitPhoneEvent('keyboard', { height }))
  void Keyboard.addListener('keyboardWillHide', () => emitPhoneEvent('keyboard', { height: 0 }))
  void LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
    emitPhoneEvent('tap', { content: notification.body, payload: notification.extra }),
  )
  void AppShortcuts.addListener('click', ({ shortcutId }) => {
    const shortcut = shortcuts.find(({ id }) => id === shortcutId)
    if (shortcut && useJuser().JisLogin) void pushPage(shortcut.path)
  })
}
