// Simulates a phone below Capacitor's own bridge, with the methods that the plug-ins' Android sources declare. It
// answers as a test defines, and records every call.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from '../../scripts/setup.mjs'
import { test as base } from '../helpers/phone'
import { SERVER_ORIGIN } from '../helpers/setup'

const modules = join(root, 'phone/node_modules/')
const android = `${modules}@capacitor/android/capacitor/src/main/`
const read = (file: string) => readFileSync(file, 'utf8')
const methodsIn = (code: string) =>
  [...code.matchAll(/@PluginMethod[^]*?(?:void|fun) (\w+)\(/g)].map(([, name]) => name)
const common = methodsIn(read(`${android}java/com/getcapacitor/Plugin.java`))

const packaged = Object.keys(JSON.parse(read(join(root, 'phone/package.json'))).dependencies)
  .filter((name) => !/^@capacitor\/(core|cli|android|ios)$/.test(name))
  .flatMap((name) => {
    const folder = `${modules}${name}/android/src/main/`
    const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => /\.(java|kt)$/.test(file))
    return files.map((file) => read(folder + file)).filter((code) => code.includes('@CapacitorPlugin'))
  })
const plugins = [...packaged, read(`${android}java/com/getcapacitor/plugin/CapacitorHttp.java`)].map((code) => ({
  name: /@CapacitorPlugin\([^]*?name = "(\w+)"/.exec(code)?.[1] ?? /class (\w+) extends Plugin/.exec(code)?.[1],
  methods: [...common, ...methodsIn(code)].map((name) => ({
    name,
    rtype: name === 'addListener' ? undefined : 'promise',
  })),
}))

type Responses = Record<string, object>

interface SimulatedPhone {
  calls: [name: string, options: Record<string, unknown>][]
  emit: (event: string, data?: object) => void
}
declare global {
  interface Window {
    simulatedPhone: SimulatedPhone
    Capacitor: { fromNative: (answer: object) => void }
    phoneAsks: (question: object) => Promise<object>
  }
}

type System = 'android' | 'ios'

/** A request that the app sends through the phone. */
interface Question {
  method: string
  url: string
  headers?: Record<string, string>
  data?: string | { key: string; value: string; type: 'string' | 'base64File'; contentType: string; fileName: string }[]
  responseType?: string
}

/** Sends the phone's native requests, in the formats of the plug-in's sources. */
const forwardTo =
  (server: string) =>
  async ({ method, url, headers = {}, data, responseType }: Question) => {
    const body = Array.isArray(data) ? new FormData() : data
    if (Array.isArray(data) && body instanceof FormData)
      for (const { key, value, type, contentType, fileName } of data)
        if (type === 'string') body.append(key, value)
        else body.append(key, new Blob([Buffer.from(value, 'base64')], { type: contentType }), fileName)
    const { 'Content-Type': kind = '', ...others } = headers
    const sentHeaders = { ...others, ...(kind && !Array.isArray(data) && { 'Content-Type': kind }) }
    const answer = await fetch(url.replace(SERVER_ORIGIN, server), { method, headers: sentHeaders, body })
    const isText = responseType !== 'blob'
    const text = Buffer.from(await answer.arrayBuffer())
      .toString(isText ? 'utf8' : 'base64')
      .replaceAll(server, SERVER_ORIGIN)
    const isJson = answer.headers.get('content-type')?.includes('application/json')
    return {
      status: answer.status,
      url,
      headers: Object.fromEntries(answer.headers),
      data: isJson ? JSON.parse(text) : text,
    }
  }

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown> & { eventName?: string }
}

/** Runs in the page. `earlyEvents` are events that happened before the app listened. */
function simulatePhone({
  plugins,
  answers,
  earlyEvents,
  system,
}: {
  plugins: object
  answers: Responses
  earlyEvents: Responses
  system: System
}) {
  const listeners: Record<string, string> = {}
  const answer = (callbackId: string | undefined, data: object = {}, save = false) =>
    setTimeout(() => window.Capacitor.fromNative({ callbackId, success: true, save, data }))
  const emit = (event: string, data = {}) => {
    if (listeners[event]) answer(listeners[event], data, true)
    else earlyEvents[event] = data
  }
  const calls: SimulatedPhone['calls'] = []
  const receive = ({ callbackId, pluginId, methodName, options }: Call) => {
    if (options.eventName) {
      listeners[options.eventName] = callbackId
      if (earlyEvents[options.eventName]) emit(options.eventName, earlyEvents[options.eventName])
    } else if (pluginId === 'CapacitorHttp') {
      window.phoneAsks(options).then(
        (data) => answer(callbackId, data),
        (error) => window.Capacitor.fromNative({ callbackId, success: false, error: { message: `${error}` } }),
      )
    } else {
      calls.push([`${pluginId}.${methodName}`, options])
      answer(callbackId, answers[`${pluginId}.${methodName}`])
    }
  }
  const bridge =
    system === 'ios'
      ? { webkit: { messageHandlers: { bridge: { postMessage: receive } } } }
      : { androidBridge: { postMessage: (text: string) => receive(JSON.parse(text)) } }
  const Capacitor = { PluginHeaders: plugins, isLoggingEnabled: false }
  Object.assign(window, { simulatedPhone: { calls, emit }, Capacitor, ...bridge, WEBVIEW_SERVER_URL: location.origin })
}

/** Starts the app as a native shell does. */
export const test = base.extend<{
  start: (answers?: Responses, earlyEvents?: Responses, system?: System) => Promise<void>
}>({
  build: 'SHELL_APP',
  start: ({ page, server, open }, use) =>
    use(async (answers = {}, earlyEvents = {}, system = 'android') => {
      // The back end sends no CORS headers: a browser can show its pictures, but read nothing.
      await page.route(`${SERVER_ORIGIN}/**`, async (route) => {
        const request = route.request()
        if (request.resourceType() !== 'image') return route.abort()
        await route.fulfill({ response: await route.fetch({ url: request.url().replace(SERVER_ORIGIN, server.url) }) })
      })
      await page.exposeFunction('phoneAsks', forwardTo(server.url))
      await page.addInitScript(simulatePhone, { plugins, answers, earlyEvents, system })
      await page.addInitScript(read(`${android}assets/native-bridge.js`))
      await open()
    }),
})
