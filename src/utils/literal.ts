/** What somebody typed, as a search pattern that finds just that. */
export const literal = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
