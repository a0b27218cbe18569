import purify from 'dompurify'

/**
 * Markup from outside without what runs, asks for something, or takes the app's own names and looks. An `area` would
 * lead away like a link, but is none; so would any part of a formula on an iPhone. Whoever shows it holds it with
 * `contain: paint`, so that nothing lies over the app.
 */
const LIMITS = {
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'area', 'math'],
  FORBID_ATTR: ['id', 'class'],
}

export const cleanMarkup = (text: string) => purify.sanitize(text, LIMITS)
export const cleanFragment = (text: string) => purify.sanitize(text, { ...LIMITS, RETURN_DOM_FRAGMENT: true })
