import type { Plugin } from 'vite'

/** The server of an address, with its chat line. */
function serversOf(address?: string): string[] {
  if (!address) return []
  const { host, protocol } = new URL(address)
  const safe = /^(https|wss):$/.test(protocol) ? 's' : ''
  return [`http${safe}://${host}`, `ws${safe}://${host}`]
}

const policy = (services: string[]) => {
  const own = [...new Set([`'self'`, ...services])].join(' ')
  const rules = {
    'default-src': `'none'`,
    // The reader of QR codes is machine code.
    'script-src': `'self' 'wasm-unsafe-eval'`,
    'style-src': `'self'`,
    // Articles are coloured and centred by their own markup.
    'style-src-attr': `'unsafe-inline'`,
    'font-src': `'self'`,
    'img-src': `${own} https: data: blob:`,
    'media-src': `${own} https: blob:`,
    // Posters, saved pictures and papers are read from wherever the back end says that they lie.
    'connect-src': `${own} https: wss: data: blob:`,
    'manifest-src': 'data:',
    'frame-src': 'https: http:',
    'base-uri': `'none'`,
    'form-action': `'none'`,
    'require-trusted-types-for': `'script'`,
  }
  return Object.entries(rules)
    .map((rule) => rule.join(' '))
    .join('; ')
}

/** The content security policy of the built app: whatever slips into a page, only the app's own code runs. */
export function contentPolicy(): Plugin {
  let services: string[] = []
  return {
    name: 'content-policy',
    apply: 'build',
    configResolved({ env }: { env: Record<string, string | undefined> }) {
      services = [env.VITE_API_SERVER, env.VITE_SOCKET_SERVER].flatMap(serversOf)
    },
    transformIndexHtml: () => [
      { tag: 'meta', attrs: { 'http-equiv': 'content-security-policy', content: policy(services) } },
    ],
  }
}
