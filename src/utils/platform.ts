import { systemInfo } from '@/runtime/device'

export const os = () => systemInfo().platform
export const sys = systemInfo
