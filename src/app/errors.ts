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

/** Masks tokens and passwords, as the log leaves the phone. */
function textOf(error: unknown): string {
  const text = String(error).replace(/\s*[\r\n]+\s*/g, ' ')
  const token = storage.text('Jtoken')
  return (token ? text.replaceAll(token, '***') : text).replace(secrets, '$1***')
}

/** Logs an error as one line with time, message, page and phone. */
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
  // Errors outside pages and components.
  const logIfSignedIn = (error: unknown) => {
    if (error && useJuser().JisLogin) logError(error)
  }
  window.addEventListener('error', ({ error }) => logIfSignedIn(error))
  window.addEventListener('unhandledrejection', ({ reason }) => logIfSignedIn(reason))
}
