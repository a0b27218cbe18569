/** Returns a seeded random number generator, so that a walk can be repeated. */
export function seededRandom(seed: string): () => number {
  let state = 2166136261
  for (const sign of seed) state = Math.imul(state ^ sign.charCodeAt(0), 16777619)
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}

export const wait = (ms: number) => new Promise<void>((done) => setTimeout(done, ms))

/** Polls until there is a result or the time is up. */
export async function poll<Of>(ask: () => Of | Promise<Of>, ms = 6000): Promise<Of | undefined> {
  for (const end = Date.now() + ms; Date.now() < end; await wait(150)) {
    const result = await ask()
    if (result) return result
  }
  return undefined
}
