import { ability } from './shell'

export interface SystemInfo {
  platform: 'ios' | 'android'
  /** Name and version, such as "iOS 18.1". */
  system: string
  brand: string
  model: string
  statusBarHeight: number
  windowHeight: number
  windowWidth: number
}

export const systemInfo = ability('systemInfo', (): SystemInfo => {
  const agent = navigator.userAgent
  const apple = /iPhone|iPad|iPod/.exec(agent)?.[0]
  const android = /Android ([\d.]+)(?:; ([^;)]+))?/.exec(agent)
  return {
    platform: apple ? 'ios' : 'android',
    system: apple
      ? `iOS ${/OS (\d+_\d+)/.exec(agent)?.[1]?.replace('_', '.') ?? ''}`.trim()
      : `Android ${android?.[1] ?? ''}`.trim(),
    brand: apple ? 'Apple' : '',
    model: apple ?? android?.[2]?.trim() ?? '',
    // Getters: measuring forces a layout, which most callers don't need.
    get statusBarHeight() {
      return Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--status-bar')) || 0
    },
    get windowHeight() {
      return window.innerHeight
    },
    get windowWidth() {
      return window.innerWidth
    },
  }
})

const notched = [
  'iPhone X',
  'iPhone XR',
  'iPhone XS',
  'iPhone 12',
  'iPhone 11',
  'iPhone11',
  'iPhone12',
  'iPhoneXR',
  'iPhoneX',
]

let bang: boolean | undefined

/** Whether the phone's screen has a notch; undefined until the model is known. */
export const isBang = () => bang
export const hasNotch = (model: string) => notched.some((name) => model.includes(name))

export function askNotch() {
  queueMicrotask(() => (bang = hasNotch(systemInfo().model)))
}
