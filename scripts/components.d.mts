import type { ComponentResolver } from 'unplugin-vue-components'

export const ownComponentResolver: ComponentResolver
export const controlStyles: string[]
export function writeTypes(): void
