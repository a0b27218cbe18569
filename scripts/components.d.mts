import type { ComponentResolver } from 'unplugin-vue-components'

export const ownComponentResolver: ComponentResolver
export function writeTypes(): void
