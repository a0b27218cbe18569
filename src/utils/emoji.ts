/** The server keeps no character beyond U+FFFF, so emoji travel as decimal entities: the HTTP client and the chat line see to it. */
export const utf16toEntities = (text: string): string =>
  text.replace(/[\ud800-\udbff][\udc00-\udfff]/g, (emoji) => `&#${emoji.codePointAt(0)};`)

/** Turns back only what the encoder writes: an entity such as &#60; stays, or a text could become markup. */
export function entitiesToUtf16(text: string | null | undefined): string | undefined {
  if (!text) return undefined
  return text.replace(/&#(\d{5,7});/g, (entity, digits) => {
    const code = Number(digits)
    return code > 0xffff && code <= 0x10ffff ? String.fromCodePoint(code) : entity
  })
}

/** Some texts come with each & written as "&amp;", also the one that begins an emoji's entity. */
export const withoutEscapes = (text: string) => text.replaceAll('amp;', '')
