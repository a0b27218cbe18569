/** Returns a text with invalid percent-encoding unchanged: a malformed link must not break a page. */
export function decodeOnce(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function splitAddress(url: string): { route: string; query: string } {
  const at = url.indexOf('?')
  return at < 0 ? { route: url, query: '' } : { route: url.slice(0, at), query: url.slice(at + 1) }
}

export function readQuery(query: string): Record<string, string> {
  const values: Record<string, string> = {}
  for (const pair of query.split('&')) {
    if (!pair) continue
    const at = pair.indexOf('=')
    const key = decodeOnce(at < 0 ? pair : pair.slice(0, at))
    Object.defineProperty(values, key, {
      value: at < 0 ? '' : decodeOnce(pair.slice(at + 1)),
      enumerable: true,
      configurable: true,
      writable: true,
    })
  }
  return values
}
