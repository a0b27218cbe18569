/** Characters beyond U+FFFF, such as emoji, as decimal entities: so the server keeps posts, messages and the like. */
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

/** `post('material', withEntities(fields, 'content'))`, for the texts that the server keeps so; all others go out as typed. */
export const withEntities = <Name extends string, Body extends Record<Name, string>>(
  body: Body,
  ...texts: Name[]
): Body => ({
  ...body,
  ...Object.fromEntries(texts.map((name) => [name, utf16toEntities(body[name])])),
})

/** Reads the emoji of an answer: `JSON.parse(text, emojiRead)`. */
export const emojiRead = (_name: string, value: unknown) =>
  typeof value === 'string' ? (entitiesToUtf16(value) ?? '') : value

/** Some texts come with each & written as "&amp;", also the one that begins an emoji's entity. */
export const withoutEscapes = (text: string) => text.replaceAll('amp;', '')
