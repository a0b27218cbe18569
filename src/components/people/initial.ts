/** What stands for a person without a picture. Names can begin with characters that show nothing, or with an emoji. */
export const initialOf = (name: string) => /[^\s\p{C}]/u.exec(name)?.[0]
