import type { Plugin } from 'vite'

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
    // The QR code reader is WebAssembly.
    'script-src': `'self' 'wasm-unsafe-eval'`,
    'style-src': `'self'`,
    // Articles set colour and alignment in inline styles.
    'style-src-attr': `'unsafe-inline'`,
    'font-src': `'self'`,
    'img-src': `${own} https: data: blob:`,
    'media-src': `${own} https: blob:`,
    // Posters, saved pictures and documents are fetched from any URL that the back end returns.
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

/** Adds a content security policy to the built app: injected markup can't run code. */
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
