export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export function fromJson(text: string | undefined, reviver?: Parameters<typeof JSON.parse>[1]): unknown {
  try {
    return text ? JSON.parse(text, reviver) : undefined
  } catch {
    return undefined
  }
}
