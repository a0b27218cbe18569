export const root: string
export function chromiumPath(): string | undefined
export function installPackages(folder?: string): void
