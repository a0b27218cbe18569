/** Returns the first visible character of a name, which may be an emoji. It replaces a missing picture. */
export const initialOf = (name: string) => /[^\s\p{C}]/u.exec(name)?.[0]
