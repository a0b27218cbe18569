/**
 * Encodes characters beyond U+FFFF, such as emoji, as decimal entities. The server stores posts, messages and similar
 * texts this way.
 */
export const utf16toEntities = (text: string): string =>
  text.replace(/[\ud800-\udbff][\udc00-\udfff]/g, (emoji) => `&#${emoji.codePointAt(0)};`)

/** Only decodes what `utf16toEntities` writes. Other entities such as &#60; stay, or a text could become markup. */
export function entitiesToUtf16(text: string | null | undefined): string | undefined {
  if (!text) return undefined
  return text.replace(/&#(\d{5,7});/g, (entity, digits) => {
    const code = Number(digits)
    return code > 0xffff && code <= 0x10ffff ? String.fromCodePoint(code) : entity
  })
}

/**
 * Encodes these fields, for texts that the server stores with entities. All others are sent as typed.
 *
 * @example
 * post('material', withEntities(fields, 'content'))
 */
export const withEntities = <Name extends string, Body extends Record<Name, string>>(
  body: Body,
  ...texts: Name[]
): Body => ({
  ...body,
  ...Object.fromEntries(texts.map((name) => [name, utf16toEntities(body[name])])),
})

/**
 * Decodes the emoji of a response.
 *
 * @example
 * JSON.parse(text, emojiRead)
 */
export const emojiRead = (_name: string, value: unknown) =>
  typeof value === 'string' ? (entitiesToUtf16(value) ?? '') : value

/** Some texts contain "&amp;" for every &, even in the entities of emoji. */
export const withoutEscapes = (text: string) => text.replaceAll('amp;', '')
