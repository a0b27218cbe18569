import { nextTick, type App } from 'vue'
import { config } from '@/config'
import { storage, systemInfo } from '@/runtime/device'
import { currentRoute } from '@/runtime/pages'
import { useJuser } from '@/store'
import { exactTimeText } from '@/utils/times'
import { wholeSecond, writeContextToFileAsync } from '@/utils/writeTxt'

declare module 'vue' {
  interface ComponentCustomProperties {
    $throw: typeof logError
  }
}

const secrets = /((?:token|password)["']?\s*[:=]\s*)("(?:\\.|[^"\\])*"|[^\s&,}]+)/gi

/** The log leaves the phone, so an address or a body quoted in an error must not carry a key along. */
function textOf(error: unknown): string {
  const text = String(error).replace(/\s*[\r\n]+\s*/g, ' ')
  const token = storage.text('Jtoken')
  return (token ? text.replaceAll(token, '***') : text).replace(secrets, '$1***')
}

/** One line an error: when, what, on which page, on which phone. */
export function logError(error: unknown) {
  if (![config.ERROR_LOG_IN].flat().includes('production')) return
  const route = currentRoute().replace(/^\//, '')
  void nextTick(() => {
    const { brand, model, system } = systemInfo()
    storage.set('recordErrorLog', { isUpload: false, time: wholeSecond() })
    const line = `【${exactTimeText(Date.now() / 1000)}】${textOf(error)} --> ${route}[${brand}-${model}-${system}]`
    writeContextToFileAsync(line).catch(() => {})
  })
}

export function catchErrors(app: App) {
  app.config.globalProperties.$throw = logError
  app.config.errorHandler = (error) => {
    console.error(error)
    logError(error)
  }
  // What happens outside pages and components counts only while somebody is signed in.
  const outside = (error: unknown) => {
    if (error && useJuser().JisLogin) logError(error)
  }
  window.addEventListener('error', ({ error }) => outside(error))
  window.addEventListener('unhandledrejection', ({ reason }) => outside(reason))
}
