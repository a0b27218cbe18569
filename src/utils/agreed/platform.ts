import { systemInfo } from '@/runtime/device'

export const os = () => systemInfo().platform
/** Use `systemInfo` of `runtime/device`. */
export const sys = systemInfo
