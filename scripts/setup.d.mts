export const root: string
export function chromiumPath(): string | undefined
