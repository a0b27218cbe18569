import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { root } from '../../scripts/setup.mjs'

/** Matches English text from a browser, a library or a missing value. Names such as "BMW X5" are allowed. */
const stray =
  /\b(Error|undefined|null|NaN|Invalid|Unexpected|Cannot|[Ff]ailed)\b|\[object |\b[a-z]{2,} [a-z]{2,} [a-z]{2,}\b/

/** Collects everything that no user should see: errors, missing files, English messages. */
export async function watchErrors(page: Page, origin: string, errors: string[] = []): Promise<string[]> {
  page.on('pageerror', (error) => errors.push(`Uncaught ${error.stack ?? error.message}`))
  page.on('console', (message) => {
    // The browser's own messages, about missing files, which are reported below, and about lost connections.
    const browserMessage = /^(Failed to load resource|WebSocket (connection to|is already in CLOSING))/
    if (message.type() === 'error' && !browserMessage.test(message.text())) errors.push(message.text())
  })
  page.on('response', (response) => {
    if (response.status() < 400 || !response.url().startsWith(origin)) return
    errors.push(`${response.status()} ${response.request().method()} ${response.url().slice(origin.length)}`)
  })
  page.on('dialog', (dialog) => {
    errors.push(`The browser's own dialog: ${dialog.message()}`)
    void dialog.dismiss()
  })
  await page.addInitScript(watchTexts, stray.source)
  return errors
}

/** Runs in the page, as a toast may disappear before a test looks. */
function watchTexts(stray: string) {
  const english = new RegExp(stray)
  const read = (node: Node) => {
    if (node.parentElement?.closest('style, script, noscript')) return
    if (node.nodeType === Node.TEXT_NODE && english.test(node.nodeValue ?? '')) {
      console.error(`English on the screen: ${node.nodeValue?.trim()}`)
    }
    node.childNodes.forEach(read)
  }
  new MutationObserver((changes) => {
    for (const { target, type, addedNodes } of changes) {
      if (type === 'characterData') read(target)
      else addedNodes.forEach(read)
    }
  }).observe(document, { childList: true, characterData: true, subtree: true })
}

export const missingPictures = (page: Page) =>
  page
    .locator('img')
    .evaluateAll((pictures) =>
      (pictures as HTMLImageElement[])
        .filter((picture) => picture.complete && picture.naturalWidth === 0)
        .map((picture) => `No picture: ${picture.outerHTML}`),
    )

/** An iPhone zooms into fields with a small font, and the keyboard then covers the footer. */
export const smallFields = (page: Page) =>
  page
    .locator('input:not([type=checkbox], [type=radio], [type=file], [readonly]), textarea')
    .evaluateAll((fields) =>
      fields
        .filter((field) => parseFloat(getComputedStyle(field).fontSize) < 16)
        .map((field) => `Letters below 16 px: ${field.outerHTML}`),
    )

/** The accessibility checker, an init script for phones on which `accessibilityErrors` is called. */
export const axeScript = join(root, 'node_modules/axe-core/axe.min.js')
declare const axe: {
  run(part: string, options: object): Promise<{ violations: { id: string; nodes: { html: string }[] }[] }>
}

/** Finds what shuts out keyboards and screen readers: controls without a name, a button in another, and the like. */
export const accessibilityErrors = (page: Page) =>
  page.evaluate(async () => {
    const rules = {
      'label-content-name-mismatch': { enabled: true },
      // The app scrolls pages by keys itself.
      'scrollable-region-focusable': { enabled: false },
    }
    const { violations } = await axe.run('.page:not(.hidden)', {
      runOnly: ['wcag2a'],
      rules,
      preload: false,
      iframes: false,
    })
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  })
